#include "drawmode/objectspanel/ObjectsPanel.h"

#include "document/shapes/DrawGroup.h"
#include "drawmode/panels/FontPages.h"
#include "drawmode/panels/PaintPages.h"
#include "lib/window/WaitCursor.h"

#include <algorithm>

namespace qor::drawmode {

using namespace controls;
using namespace document;
using namespace graphics;
using namespace gui;

namespace {

constexpr int IdSelector = 101, IdPlaceholder = 102, IdFirstSelectorButton = 80;

/// A tab for each record that is present.
class TObjStlCommonPage : public TObjPageControl
{
public:
    TObjStlCommonPage(TControl* panel, const TRect& bounds, const TDrStyleGroup& common)
        : TObjPageControl(panel, bounds), m_pen(common.Pen ? &AddTab<TPenMixStylePage>(*common.Pen) : nullptr),
          m_fill(common.Brush ? &AddTab<TFillMixStylePage>(*common.Brush) : nullptr),
          m_font(common.Font ? &AddTab<TFontMixStylePage>(*common.Font) : nullptr)
    {}

    void ShowStyles(const TDrStyleGroup& common)
    {
        if (m_pen)
            m_pen->SetStyle(*common.Pen);
        if (m_fill)
            m_fill->SetStyle(*common.Brush);
        if (m_font)
            m_font->SetStyle(*common.Font);
    }

    void GetStyles(TDrStyleGroup& common)
    {
        if (m_pen)
            common.Pen = m_pen->GetStyle();
        if (m_fill)
            common.Brush = m_fill->GetStyle();
        if (m_font)
            common.Font = m_font->GetStyle();
    }

private:
    TPenMixStylePage* m_pen;
    TFillMixStylePage* m_fill;
    TFontMixStylePage* m_font;
};

/// Adds the object, or all that is inside it when it is a group.
void AddLeaves(TGraphObject* object, TObjectList& leaves)
{
    auto* group = dynamic_cast<TDrawGroup*>(object);
    if (!group)
        return leaves.push_back(object);
    for (int index = 0; index < group->Members.Count(); ++index)
        AddLeaves(group->Members[index], leaves);
}

} // namespace

/// The buttons that choose a page, in as many rows as they need.
class TObjStyleSelector : public TPortControl
{
public:
    explicit TObjStyleSelector(TGrObjectsPanel& panel) : TPortControl(&panel, IdSelector), m_panel(panel) {}

    void Rebuild(const std::vector<std::string>& captions)
    {
        constexpr int Padding = 8, Gap = 2;
        for (TPanelTextBtn* button : std::exchange(m_buttons, {}))
            button->Free();

        m_panel.PreparePort();
        const int height = m_panel.Port.Font.Height() + Padding;
        TPoint next;
        for (int id = IdFirstSelectorButton; const std::string& caption : captions) {
            const int width = ((m_panel.Port.TextWidth(caption) + Padding) / Padding + 1) * Padding;
            if (next.X + width > Width())
                next = {0, next.Y + height + Gap};
            m_buttons.push_back(&Make<TPanelTextBtn>(this, id++, next.X, next.Y, width, height, Literal(caption)));
            window::CreateWindowObject(m_buttons.back(), true);
            next.X += width + Gap;
        }
        SetSize({Width(), next.Y + height});
        SendToParent(*this, WM_CHILDRESIZED, 0, ToParam(ExistingHandle()));
    }

    void Check(int index)
    {
        for (TPanelTextBtn* button : m_buttons)
            button->SetLatched(button->GetId() == IdFirstSelectorButton + index);
    }

    void WMCommand(TMessage& message) override
    {
        if (window::NotifyCode(message) == NotifyClicked)
            m_panel.SelectButton(window::CommandId(message) - IdFirstSelectorButton);
    }

private:
    /// Keeps an ampersand from marking a mnemonic.
    static std::string Literal(std::string caption)
    {
        if (const auto place = caption.find('&'); place != std::string::npos)
            caption.insert(place, "&");
        return caption;
    }

    TGrObjectsPanel& m_panel;
    std::vector<TPanelTextBtn*> m_buttons;
};

TGrObjectsPanel::TGrObjectsPanel(TComponent* owner, TGraphInterface* host)
    : TBaseDefStylePanel(owner, IDD_OBJECTS_PANEL, TPanelKind::Objects, host),
      m_selector(Make<TObjStyleSelector>(*this)), m_placeholder(DlgItem(IdPlaceholder))
{
    RegisterObjectStyles();
    m_placeholder.Hide();
}

void TGrObjectsPanel::ControlClicked(int id)
{
    if (id != PanelButton::Save)
        return TBaseDefStylePanel::ControlClicked(id);
    const TDrStyleGroup group = MakeGroup();
    Request(ifcSaveStyleGroup, {}, &group);
}

int TGrObjectsPanel::HelpContextId() const
{
    return m_current ? m_current->HelpContext : TOPIC_OBJECTS_PANEL;
}

int TGrObjectsPanel::StyleMask() const
{
    int mask = 0;
    for (const TGraphObjectStyle* provider : m_providers)
        mask |= provider->StyleMask();
    return mask;
}

// Objects

void TGrObjectsPanel::SetSelection(const TObjectList& objects)
{
    TGraphObjectStyle* const wasOpen = m_current;
    ClosePage();
    CollectFromObjects(objects);
    GatherCommon();
    m_commonLastPage = 0;

    std::vector<std::string> captions;
    if (HasCommon())
        captions.emplace_back("Common");
    for (const TGraphObjectStyle* provider : m_providers)
        captions.push_back(provider->PageCaption());
    m_selector.Rebuild(captions);

    if (m_providers.empty())
        Perform(WM_CHILDRESIZED, 0, ToParam(m_placeholder.Handle()));
    else if (std::ranges::count(m_providers, wasOpen) > 0)
        OpenPage(wasOpen);
    else
        OpenPage(HasCommon() ? nullptr : m_providers.front());
    UpdateLoadButton();
}

void TGrObjectsPanel::CollectFromObjects(const TObjectList& objects)
{
    TObjectList leaves;
    for (TGraphObject* object : objects)
        AddLeaves(object, leaves);

    m_providers.clear();
    for (const auto& provider : TGraphObjectStyle::Registry()) {
        provider->ResetCollect();
        bool needed = false;
        for (const TGraphObject* object : leaves) {
            if (provider->ServesTypeCode(object->TypeCode())) {
                provider->CollectFrom(*object);
                needed = true;
            }
        }
        if (needed)
            m_providers.push_back(provider.get());
    }
}

void TGrObjectsPanel::ApplyToObjects(const TObjectList& objects)
{
    const window::TWaitCursor wait;
    ReadCurrentPage();
    for (TGraphObject* object : objects)
        ApplyToObject(*object);
}

void TGrObjectsPanel::ApplyToObject(TGraphObject& object) const
{
    if (auto* group = dynamic_cast<TDrawGroup*>(&object)) {
        for (int index = 0; index < group->Members.Count(); ++index)
            ApplyToObject(*group->Members[index]);
        return group->RecalcBounds();
    }
    for (const TGraphObjectStyle* provider : m_providers)
        if (provider->ServesTypeCode(object.TypeCode()))
            return provider->ApplyTo(object);
}

// Named styles

void TGrObjectsPanel::LoadGroup(const TDrStyleGroup& group)
{
    // What was edited stays, unless the group has a record of its kind.
    ReadCurrentPage();
    for (TGraphObjectStyle* provider : m_providers)
        provider->TakeGroup(group);
    GatherCommon();
    if (m_page && m_current)
        m_current->UpdatePage(*m_page);
    else if (m_page)
        static_cast<TObjStlCommonPage*>(m_page)->ShowStyles(m_common);
}

TDrStyleGroup TGrObjectsPanel::MakeGroup()
{
    ReadCurrentPage();
    TDrStyleGroup group;
    for (const TGraphObjectStyle* provider : m_providers)
        provider->StoreInto(group);
    return group;
}

// Pages

void TGrObjectsPanel::SelectButton(int index)
{
    const int place = HasCommon() ? index - 1 : index;
    if (index < 0 || place >= std::ssize(m_providers))
        return;
    TGraphObjectStyle* provider = place < 0 ? nullptr : m_providers[place];
    if (provider == m_current)
        return;
    ClosePage();
    GatherCommon();
    OpenPage(provider);
}

void TGrObjectsPanel::OpenPage(TGraphObjectStyle* provider)
{
    const auto place = std::ranges::find(m_providers, provider) - m_providers.begin();
    m_selector.Check(provider ? static_cast<int>(place) + (HasCommon() ? 1 : 0) : 0);
    m_current = provider;

    // The page control needs room for its tabs until it has fitted itself to the first.
    const TRect bounds = TRect::At(m_placeholder.BoundsRect().TopLeft(), {m_selector.Width(), m_selector.Width()});
    m_page = provider ? provider->CreatePage(this, bounds) : &Make<TObjStlCommonPage>(this, bounds, m_common);
    if (!m_page)
        return;
    window::CreateWindowObject(m_page, true);
    m_page->SelectPage(provider ? provider->LastPage : m_commonLastPage);
    if (TControl* tab = m_page->ActivePage())
        FitPageToContents(*tab);
}

void TGrObjectsPanel::ClosePage()
{
    if (m_page) {
        ReadCurrentPage();
        (m_current ? m_current->LastPage : m_commonLastPage) = m_page->ActivePageIndex();
        FreePageControl(std::exchange(m_page, nullptr));
    }
    m_current = nullptr;
}

void TGrObjectsPanel::ReadCurrentPage()
{
    if (m_page && m_current) {
        m_current->ReadFromPage(*m_page);
    } else if (m_page) {
        static_cast<TObjStlCommonPage*>(m_page)->GetStyles(m_common);
        PushCommon();
    }
}

void TGrObjectsPanel::GatherCommon()
{
    m_common = {};
    if (m_providers.size() < 2)
        return;
    for (const TGraphObjectStyle* provider : m_providers) {
        provider->GetPen(m_common.Pen);
        provider->GetBrush(m_common.Brush);
        provider->GetFont(m_common.Font);
    }
}

void TGrObjectsPanel::PushCommon()
{
    for (TGraphObjectStyle* provider : m_providers) {
        if (m_common.Pen)
            provider->SetPen(*m_common.Pen);
        if (m_common.Brush)
            provider->SetBrush(*m_common.Brush);
        if (m_common.Font)
            provider->SetFont(*m_common.Font);
    }
}

} // namespace qor::drawmode
