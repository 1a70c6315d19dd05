/*
 * Fills a popup's layout with parts made from templates, then hands the popup references to the
 * objects it drives. The constructor decides once which version the layout has, and the steps that
 * place the parts branch on that. In a version 2 layout, default objects of the chest and the
 * wheel give way to objects moved out of the layout.
 */
#include "dormant/rummy/topicals/older/TopicalPopupInjector.h"

#include "common/base/FindDeepChild.h"

namespace rummy {

namespace {

// Puts an object of the layout in the place of one that the part ships with. Returns the moved object.
Ref<SceneObject> SwitchAssetToBundleAsset(const Ref<SceneObject>& part, const Ref<SceneObject>& layout,
                                          std::string_view defaultName, std::string_view bundlesName)
{
    if (!defaultName.empty())
        Destroy(FindDeepChild(part, defaultName));
    const auto own = FindDeepChild(layout, bundlesName);
    if (own) {
        // The position is read before the move and written back after it, so the object keeps its
        // offset under the new parent whatever the move does to it.
        const Vector2 position = own->AnchoredPosition();
        own->SetParent(part, engine::Keep::Local);
        own->SetAnchoredPosition(position);
    }
    return own;
}

}

TopicalPopupInjector::TopicalPopupInjector(const Ref<TopicalPopup>& popup, Parts parts)
    : m_topicalPopup(popup), m_parts(std::move(parts)), m_layout(popup->Object())
{
    const auto version = FindDeepChild(m_layout, "Version");
    // A layout without "Version", or with nothing below it, counts as the first version.
    m_isVersion2 = version && version->ChildCount() > 0 && version->Child(0)->Name() == "2.0";
}

void TopicalPopupInjector::Inject()
{
    InitActiveChest();
    const auto wheel = InitWheel();
    // The bar has to exist before the next call, which looks for its label and its fill below the
    // object returned here.
    const auto bar = InitLoungeProgressBar();
    m_topicalPopup->SetReferences(wheel, FindDeep<ui::LabelBase>(m_layout, "TimerText"),
                                  FindDeep<ui::LabelBase>(bar, "ProgressText"),
                                  FindDeep<ui::Image>(bar, "ProgressBarFill"));
    SetButton("InfoBtn", &TopicalPopup::OnInfoClick);
    SetButton("closeBtn", &TopicalPopup::OnClose);
}

void TopicalPopupInjector::SetSpritesForInfoPage(std::vector<SpritePointer> dynamicSprites)
{
    m_topicalPopup->SetInfoPageDynamicPageSprites(std::move(dynamicSprites));
}

// The first version of the layout only marks the place.
Ref<SceneObject> TopicalPopupInjector::Place(const TemplatePointer& part, std::string_view placeholder) const
{
    const auto place = FindDeepChild(m_layout, placeholder);
    // In version 2 the children stay, because they are the art that is moved into the part
    // afterwards. The clearing comes before Make(), which would otherwise lose its new object too.
    if (!m_isVersion2)
        for (const auto& child : place->Children())
            child->Destroy();
    const auto made = part->Make(place);
    made->SetAnchoredPosition({});
    return made;
}

void TopicalPopupInjector::InitActiveChest() const
{
    const auto chest = Place(m_parts.activeChest, "ActiveChestPlaceholder");
    if (!m_isVersion2)
        return;
    // The chest's parent is the placeholder, so the search covers the art that Place() left there.
    SwitchAssetToBundleAsset(chest, chest->Parent(), "ButtonBG", "ActionButtonGroup");
    SwitchAssetToBundleAsset(chest, FindDeepChild(chest->Parent(), "ChanceToGet"), "ChanceToGetBGAndButton",
                             "BG");
}

Ref<TopicalChestWheelView> TopicalPopupInjector::InitWheel() const
{
    const auto wheel = Place(m_parts.wheel, "SlotMachinePlaceholder");
    const auto view = wheel->Get<TopicalChestWheelView>();
    if (!m_isVersion2)
        return view;
    // These two groups are moved whole. The shadows and "ContentsBG" are then taken out of them
    // and become direct children of the wheel, so the groups have to be found first.
    const auto machine = SwitchAssetToBundleAsset(wheel, wheel->Parent(), "bg", "MachineBG");
    const auto front = SwitchAssetToBundleAsset(wheel, wheel->Parent(), "foreground", "FrontFrame");
    SwitchAssetToBundleAsset(wheel, front, "Arrow (1)", "ShadowTop");
    SwitchAssetToBundleAsset(wheel, front, "Arrow", "ShadowBottom");
    SwitchAssetToBundleAsset(wheel, machine, "", "ContentsBG");
    const auto spin = SwitchAssetToBundleAsset(wheel, wheel->Parent(), "SpinButton", "Spinbtn");
    // The wheel's default button has just been destroyed, so the view needs the one that replaced
    // it.
    view->SetReferences(spin->Get<ui::Button>());
    return view;
}

Ref<SceneObject> TopicalPopupInjector::InitLoungeProgressBar() const
{
    // A version 2 layout has a finished bar at the placeholder, which is used as it is.
    return m_isVersion2 ? FindDeepChild(m_layout, "ProgressBarPlaceholder")
                        : Place(m_parts.progressBar, "ProgressBarPlaceholder");
}

// The layout's own handlers don't count.
void TopicalPopupInjector::SetButton(std::string_view name, void (TopicalPopup::*action)()) const
{
    const auto object = FindDeepChild(m_layout, name);
    auto button = object->Get<ui::Button>();
    // The named object may be a mere picture, which gets a button here.
    if (!button)
        button = object->Add<ui::Button>();
    button->OnClick.Assign(&*m_topicalPopup, action);
}

}
