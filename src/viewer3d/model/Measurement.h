#pragma once

#include "viewer3d/render/MolInfo3d.h"

namespace qor::viewer3d {

/// The value is the number of atoms that it takes.
enum class TMeasure
{
    None = 0,
    Distance = 2,
    BondAngle = 3,
    TorsionAngle = 4
};

/// Picks the atoms of a measurement in a model, which draws them in its selection colour.
class TMeasurement
{
public:
    explicit TMeasurement(TMolInfo3d& model) : m_model(model) {}

    TMeasure Mode() const { return m_mode; }
    /// Clears the picks.
    void Start(TMeasure mode);

    /// Offers the atom at a pixel of the buffer as the next. Answers whether the offer changed.
    bool HoverPick(TPoint point);
    /// Takes the atom on offer, or else starts afresh.
    void ClickPick();

    /// What to do, for the start.
    std::string Prompt() const;
    /// The atoms so far and, once all are there, the value.
    std::string Text() const;

private:
    std::string ValueText() const;

    TMolInfo3d& m_model;
    TMeasure m_mode = TMeasure::None;
    int m_picksToMake = 0;
};

} // namespace qor::viewer3d
