#include "chemobjects/editing/Imports.h"
#include "exchange/skc/SkcObjects.h"
#include "exchange/skc/SkcPictures.h"

#include <set>

namespace qor::exchange {

using document::TPicture;
using Kind = TSkcKind;
using Tag = TSkcTag;

namespace {

/// Answers the version.
int ReadHeader(TSkcInput& input)
{
    int version = 0;
    for (bool inBlock = false; !input.AtEnd();) {
        if (!inBlock && input.NextTag() != Tag::Version && input.NextTag() != Tag::HeaderBlock)
            break;
        TSkcRecord record = input.Take();
        if (inBlock)
            inBlock = record.Tag != Tag::EndLevel;
        else if (record.Tag == Tag::Version)
            version = record.ReadByte();
        else
            inBlock = true;
    }
    return version;
}

class TLevelReader
{
public:
    TLevelReader(TSkcInput& input, TPicture& picture) : m_input(input), m_picture(picture) {}

    /// Up to the record that closes the level. Only the top level may end with the file instead.
    TLooseObjects ReadLevel(int depth)
    {
        RequireOfFile(depth <= MaxGroupDepth);
        TLevel level{depth};
        while (depth > 0 || !m_input.AtEnd()) {
            TSkcRecord record = m_input.Take();
            if (record.Tag == Tag::EndLevel)
                break;
            if (record.Tag == Tag::Object)
                ReadObject(record.ReadValue<Kind>(), level);
            else if (record.Tag == Tag::BeginLevel)
                Add(level, GroupOf(m_picture, ReadLevel(depth + 1)));
            else
                TakeDefault(record);
        }
        AppendFragments(level.Objects, MakeSkcStructure(level.Atoms, level.Bonds, m_picture));
        return std::move(level.Objects);
    }

private:
    struct TLevel
    {
        int Depth = 0;
        int ObjectCount = 0;
        TLooseObjects Objects{};
        std::vector<std::pair<int, TMDLAtomProp>> Atoms{};
        std::vector<TMDLBond> Bonds{};
    };

    void Add(TLevel& level, std::unique_ptr<graphics::TGraphObject> object) const
    {
        RequireStorableStyles(m_picture);
        if (object)
            level.Objects.push_back(std::move(object));
    }

    /// Only the first of each kind counts.
    void TakeDefault(TSkcRecord& record)
    {
        if (!m_seen.insert(record.Tag).second)
            return;
        if (record.Tag == Tag::Font)
            record.ReadFont(m_defaults.Font);
        else if (record.Tag == Tag::PenColor)
            m_defaults.PenColor = record.ReadColor();
        else if (record.Tag == Tag::FillColor)
            m_defaults.FillColor = record.ReadColor();
    }

    void ReadObject(Kind kind, TLevel& level)
    {
        const int position = level.ObjectCount++;
        switch (kind) {
        case Kind::Rectangle:
        case Kind::RoundRect:
        case Kind::Line:
        case Kind::Polygon:
        case Kind::Ellipse:
        case Kind::Arc:
        case Kind::Polyline:
        case Kind::Arrow:
        case Kind::Brackets:
        case Kind::CircularArc:
        case Kind::Curve:
            return Add(level, ReadSkcShape(m_input, kind, m_defaults, m_picture));
        case Kind::Text:
            return Add(level, ReadSkcText(m_input, m_defaults, m_picture));
        case Kind::ChiralLabel:
        case Kind::Label:
            return Add(level, ReadSkcLabel(m_input, kind, m_defaults, m_picture));
        case Kind::Bond:
            level.Bonds.emplace_back(m_input, m_defaults);
            return;
        case Kind::Atom:
            level.Atoms.emplace_back(position, ReadAtom(level.Depth));
            return;
        case Kind::Group:
        case Kind::Structure:
            return; // The level that follows holds the contents.
        default:
            while (m_input.HasProperty())
                m_input.Take();
        }
    }

    TMDLAtomProp ReadAtom(int depth)
    {
        TMDLAtomProp atom(m_defaults);
        while (m_input.HasProperty() || m_input.NextTag() == Tag::BeginLevel) {
            TSkcRecord record = m_input.Take();
            if (record.Tag == Tag::BeginLevel)
                ReadLevel(depth + 1);
            else
                atom.Take(record);
        }
        return atom;
    }

    TSkcInput& m_input;
    TPicture& m_picture;
    TSkcDefaults m_defaults;
    std::set<Tag> m_seen;
};

} // namespace

std::unique_ptr<TPicture> TMDLProcessor::Read(core::TBaseStream& stream)
{
    Version = 0;
    return ReadGuarded([&] {
        TSkcInput input(stream);
        Version = ReadHeader(input);
        RequireOfFile(Version != 0 && !input.AtEnd());
        auto picture = std::make_unique<TPicture>();
        for (auto& object : TLevelReader(input, *picture).ReadLevel(0))
            picture->AddObject(std::move(object));
        chemobjects::CheckImportedSizes(*picture, false);
        RequireSaneExtent(*picture);
        return picture;
    });
}

} // namespace qor::exchange
