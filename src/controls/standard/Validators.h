#pragma once

// What a `TQorEdit` accepts.

#include "lib/core/BaseObject.h"

#include <bitset>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace qor::controls {

enum TQorValidatorType
{
    vtSimple,
    vtFilter,
    vtLongRange,
    vtRealRange
};

class EValidatorError : public std::runtime_error
{
public:
    using runtime_error::runtime_error;
};

using TCharSet = std::bitset<256>;

enum class TFloatFormat
{
    General,
    Exponent,
    Fixed
};

std::string BoolText(bool value);
bool IsTrueText(std::string_view text);
TCharSet CharSetFromText(std::string_view text);
/// Leaves out the control characters.
std::string CharSetToText(const TCharSet& characters);
/// `digits` is the width and `precision` the number of decimals; a negative one is left to the format.
std::string FormatRealFor(TFloatFormat format, int digits, int precision, double value);

/// The stored form of a validator: lines of "key=value".
class TValidatorLines
{
public:
    TValidatorLines() = default;
    explicit TValidatorLines(std::string_view text);

    void Add(std::string_view key, std::string_view value);
    std::optional<std::string> Find(std::string_view key) const;
    /// False when the key is missing or holds no such number.
    bool Read(std::string_view key, int& value) const;
    bool Read(std::string_view key, double& value) const;
    std::string Text() const;

private:
    std::vector<std::string> m_lines;
};

class TQorValidator : public core::TBaseObject
{
public:
    virtual TQorValidatorType Type() const { return vtSimple; }
    /// Judges a finished text. With `correct` it may rewrite the text to make it valid.
    virtual bool IsValid(std::string& text, bool correct);
    /// Judges a text that is still being typed.
    virtual bool IsValidInput(std::string& /*text*/, bool /*correct*/) { return true; }
    /// Throws EValidatorError.
    virtual void Error(const std::string& message);
    /// Writes the settings, or reads them and answers whether they were complete.
    virtual bool Transfer(bool store, TValidatorLines& lines);

    bool Validate(std::string& text) { return IsValid(text, SuppressFill); }
    bool ValidateInput(std::string& text) { return IsValidInput(text, SuppressFill); }

    bool CanBeEmpty = true;
    bool SuppressFill = true; ///< lets `Validate` correct the text
};

enum class TFilterType
{
    Custom,
    Integer,
    Real,
    Letters,
    Printable
};

class TQorFilterValidator : public TQorValidator
{
public:
    explicit TQorFilterValidator(TFilterType type = TFilterType::Printable) { SetDefType(type); }

    TQorValidatorType Type() const override { return vtFilter; }
    bool IsValid(std::string& text, bool correct) override;
    bool IsValidInput(std::string& text, bool correct) override;
    bool Transfer(bool store, TValidatorLines& lines) override;

    TFilterType DefType() const { return m_defType; }
    /// Any but `Custom` brings its own `CharSet`.
    void SetDefType(TFilterType type);

    TCharSet CharSet;

private:
    TFilterType m_defType = TFilterType::Custom;
};

class TQorRangeValidator : public TQorFilterValidator
{
public:
    virtual bool Up(std::string& text) = 0;
    virtual bool Down(std::string& text) = 0;

protected:
    using TQorFilterValidator::TQorFilterValidator;
};

enum class TStepKind
{
    Custom,
    One,
    PowersOfTwo,
    PowersOfThree
};

class TQorLongRangeValidator : public TQorRangeValidator
{
public:
    TQorLongRangeValidator() : TQorRangeValidator(TFilterType::Integer) {}

    TQorValidatorType Type() const override { return vtLongRange; }
    bool IsValid(std::string& text, bool correct) override;
    bool Transfer(bool store, TValidatorLines& lines) override;
    /// A step that would leave the range is not made.
    bool Up(std::string& text) override { return Move(text, true); }
    bool Down(std::string& text) override { return Move(text, false); }

    TStepKind DefStep() const { return m_defStep; }
    /// Any but `Custom` sets `Step`.
    void SetDefStep(TStepKind kind);

    int MaxValue = std::numeric_limits<int>::max();
    int MinValue = std::numeric_limits<int>::min();
    int Step = 1;

private:
    bool Move(std::string& text, bool up) const;
    std::int64_t Neighbour(int value, bool up) const;

    TStepKind m_defStep = TStepKind::One;
};

class TQorRealRangeValidator : public TQorRangeValidator
{
public:
    TQorRealRangeValidator() : TQorRangeValidator(TFilterType::Real) {}

    TQorValidatorType Type() const override { return vtRealRange; }
    bool IsValid(std::string& text, bool correct) override;
    bool Transfer(bool store, TValidatorLines& lines) override;
    /// A step that would leave the range ends on its limit.
    bool Up(std::string& text) override { return Move(text, Step, MinValue); }
    bool Down(std::string& text) override { return Move(text, -Step, MaxValue); }

    double MaxValue = 1.7e308;
    double MinValue = -1.7e308;
    double Step = 1;
    TFloatFormat FloatFormat = TFloatFormat::General;
    int Precision = -1;
    int Digits = -1;

private:
    bool Move(std::string& text, double by, double fallback) const;
    double Limited(double value) const;
};

/// A plain validator for an unknown type.
std::unique_ptr<TQorValidator> MakeValidator(TQorValidatorType type);

} // namespace qor::controls
