#pragma once

#include "drawmode/creators/SimpleShapeCreator.h"
#include "graphics/objects/GeomShape.h"

namespace qor::drawmode {

class TLineCreator : public TSimpleShapeCreator
{
public:
    using TSimpleShapeCreator::TSimpleShapeCreator;

protected:
    TObject CreateObject() override;
    void DrawOutline(graphics::TGraphPort& port) override;
    /// Turns in steps of 15 degrees.
    void ConstrainShift(TRPoint mouse) override;
    int ShapeCursor() const override;
};

/// The half circle over the dragged line.
class TArcCreator : public TLineCreator
{
public:
    using TLineCreator::TLineCreator;

protected:
    TObject CreateObject() override;
    void DrawOutline(graphics::TGraphPort& port) override;
    int ShapeCursor() const override;

private:
    TRRect Circle() const;
};

/// An S along the dragged line.
class TSimpleCurveCreator : public TLineCreator
{
public:
    using TLineCreator::TLineCreator;

protected:
    TObject CreateObject() override;
    void DrawOutline(graphics::TGraphPort& port) override;
    int ShapeCursor() const override;

private:
    graphics::TGeomShape Chain() const;
};

class TRectCreator : public TSimpleShapeCreator
{
public:
    using TSimpleShapeCreator::TSimpleShapeCreator;

protected:
    TObject CreateObject() override;
    int ShapeCursor() const override;
};

class TRoundRectCreator : public TSimpleShapeCreator
{
public:
    using TSimpleShapeCreator::TSimpleShapeCreator;

protected:
    TObject CreateObject() override;
    void DrawOutline(graphics::TGraphPort& port) override;
    int ShapeCursor() const override;
};

class TEllipseCreator : public TSimpleShapeCreator
{
public:
    using TSimpleShapeCreator::TSimpleShapeCreator;

protected:
    TObject CreateObject() override;
    void DrawOutline(graphics::TGraphPort& port) override;
    int ShapeCursor() const override;
};

/// Makes an empty text and hands it to the text tool. An artistic text is sized by its letters.
class TTextBoxCreator : public TRectCreator
{
public:
    TTextBoxCreator(editor::TDrawLocalHandler& handler, bool artistic) : TRectCreator(handler), m_artistic(artistic) {}

protected:
    TObject CreateObject() override;
    int ShapeCursor() const override;
    bool TakesClicks() const override { return true; }
    void Complete() override;

private:
    bool m_artistic;
};

/// An invisible rectangle that carries a hyperlink.
class TSpatialLinkCreator : public TSimpleShapeCreator
{
public:
    using TSimpleShapeCreator::TSimpleShapeCreator;

protected:
    TObject CreateObject() override;
    int ShapeCursor() const override;
    void Complete() override;
};

/// Asks for a file. A click gives the bitmap the size that it has on the screen.
class TBitmapCreator : public TSimpleShapeCreator
{
public:
    using TSimpleShapeCreator::TSimpleShapeCreator;

protected:
    TObject CreateObject() override;
    int ShapeCursor() const override;
    bool TakesClicks() const override { return true; }
};

} // namespace qor::drawmode
