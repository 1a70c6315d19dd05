/*
 * Fills the layers of an avatar with catalogue items that arrive asynchronously. SetData in each
 * item layer ends in Load or Clear. Load numbers its request, and the answer goes to Show, which
 * destroys the old view, lets ContinueSetData fit the new one into the layer and then ends the
 * loading state. The serial decides whether an answer still counts, and the stored request saves
 * loading the same item twice. The bare head and neck skip all this and set their sprites
 * directly.
 */
#include "cardGames/avatars/MAvatarPartViews.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/MAvatarView.h"
#include "common/base/FindDeepChild.h"
#include "common/widgets/ItemView.h"
#include "engine/ui/Canvas.h"

namespace cardGames {

namespace {

constexpr double bundlePatience = 1.5; // seconds

// The variant of an item that is in use.
Ref<SceneObject> ImageRoot(SceneObject& item)
{
    // An item without an ItemView, or with no active variant, is its own root, so callers need no
    // null check.
    if (const auto view = item.Get<ItemView>())
        for (const auto& variant : {view->mainImage, view->mainImageMale, view->mainImageFemale})
            if (variant && variant->IsActive())
                return variant;
    return &item;
}

void DrawAt(const Ref<SceneObject>& part, int order)
{
    if (!part)
        return;
    const auto canvas = part->Add<ui::Canvas>();
    canvas->SetOverrides(true);
    canvas->SetOrder(order);
}

}

// --- any part

REGISTER_COMPONENT(MAvatarPartView, m_parentAvatar, m_downloading)

void MAvatarPartView::Clear()
{
    // The new serial makes an answer that is still on its way be destroyed on arrival. Dropping
    // the request lets the same item be loaded again later.
    ++m_serial;
    m_request.reset();
    Show(nullptr);
}

void MAvatarPartView::Load(const std::string& itemId, ItemType type, GenderType gender)
{
    const Request request{itemId, type, gender};
    // Every redraw of the avatar asks for its parts again, so an equal request must neither
    // restart a running load nor replace the view in place.
    if (m_request == request)
        return;
    m_request = request;
    const int serial = ++m_serial;
    const auto controller = MAvatarController::Instance();
    if (itemId.empty() || !controller)
        return ShowFallback();

    // The serial is captured by value. If a later Load or Clear has raised the member since, the
    // view that arrives belongs to no request and is destroyed.
    const auto arrived = [this, serial](const Ref<SceneObject>& item) {
        if (serial != m_serial)
            return engine::Destroy(item);
        if (item)
            return Show(item);
        ShowFallback();
        m_request.reset(); // The next redraw tries again.
    };
    // The flag goes up before the call because the answer may come within it. Show has then
    // already lowered the flag, and the check below starts no timer.
    SetLoading(true);
    controller->GetPrefabByIDAsync(itemId, Object(), gender, this, arrived);
    if (m_isLoading)
        ShowFallbackIfLate(serial);
}

Task<> MAvatarPartView::ShowFallbackIfLate(int serial)
{
    co_await Seconds(bundlePatience);
    if (m_isLoading && serial == m_serial)
        ShowFallback();
}

void MAvatarPartView::ShowFallback()
{
    // Needs a stored request, so it must not be called after Clear.
    Show(MAvatarController::GetDefaultPrefab(m_request->type, m_request->gender, Object()));
}

void MAvatarPartView::Show(const Ref<SceneObject>& item)
{
    const bool hasChanged = item != m_shown;
    // A part that was moved to another layer is no longer in the item's tree and has to be
    // destroyed separately.
    engine::Destroy(m_movedPart);
    // The new view is stored before anything else runs, because ContinueSetData may move its parts
    // and listeners of OnShownChanged read Shown().
    engine::Destroy(std::exchange(m_shown, item));
    if (item)
        ContinueSetData(*item);
    // Raised before the loading ends. If a listener makes other layers start loading, they are
    // counted first, and the avatar's balance does not touch zero in between.
    if (hasChanged)
        OnShownChanged.Raise();
    SetLoading(false);
}

void MAvatarPartView::MoveToLayer(const Ref<SceneObject>& part, const Ref<SceneObject>& layer)
{
    // Without the part or the layer, everything stays inside the item.
    if (!part || !layer)
        return;
    part->SetParent(layer.Get(), engine::Keep::Local);
    m_movedPart = part;
}

void MAvatarPartView::SetLoading(bool isLoading)
{
    // Only a change is reported, so each -1 is matched by a single 1. A second Load during the
    // first one leaves the balance at -1 instead of lowering it to -2.
    if (std::exchange(m_isLoading, isLoading) == isLoading)
        return;
    if (m_parentAvatar)
        m_parentAvatar->AvatarLoadedAssetsCounter(isLoading ? -1 : 1);
    else if (m_downloading)
        m_downloading->SetActive(isLoading);
}

// --- outfits, accessories and trophies

REGISTER_COMPONENT(MAvatarItemView, m_ground)

void MAvatarItemView::SetData(const MavatarItem& item, GenderType gender, bool onlyDestroy)
{
    onlyDestroy ? Clear() : Load(item.id, item.itemType, gender);
}

void MAvatarItemView::ContinueSetData(SceneObject& item)
{
    MoveToLayer(ImageRoot(item)->Find("Ground"), m_ground);
}

// --- hair

REGISTER_COMPONENT(MAvatarHairView, m_staticBackHair)

void MAvatarHairView::SetData(const MavatarItem& item, GenderType gender, bool onlyDestroy)
{
    onlyDestroy ? Clear() : Load(item.id, ItemType::Hair, gender);
}

void MAvatarHairView::ContinueSetData(SceneObject& item)
{
    const auto root = ImageRoot(item);
    if (m_staticBackHair)
        return MoveToLayer(root->Find("BackHairHolder"), m_staticBackHair);
    DrawAt(root->Find("BackHairHolder"), backSort);
    DrawAt(root->Find("FrontHairHolder"), frontSort);
}

// --- faces

REGISTER_COMPONENT(MAvatarStaticFaceView)

void MAvatarStaticFaceView::SetData(const MAvatarModel& avatar, GenderType gender, bool onlyDestroy)
{
    // Set before Load, which can place a view at once and so reach ContinueSetData within the
    // call.
    m_isFat = avatar.headShape == HeadShapeType::Fat;
    onlyDestroy ? Clear() : Load(avatar.face.id, ItemType::Face, gender);
    if (Shown()) // The face may have stayed while the head has changed.
        ContinueSetData(*Shown());
}

void MAvatarStaticFaceView::ContinueSetData(SceneObject& item)
{
    const auto root = ImageRoot(item);
    // A face with fewer than two children has no second variant and is left as it is.
    if (root->ChildCount() < 2)
        return;
    const auto fatImage = root->Child(1)->Get<ui::Image>();
    // A fat head falls back to the first child if the second has no sprite, so exactly one of the
    // two is active.
    const bool showsFat = m_isFat && fatImage && fatImage->Sprite();
    root->Child(0)->SetActive(!showsFat);
    root->Child(1)->SetActive(showsFat);
}

// --- costumes

REGISTER_COMPONENT(MAvatarCostumeView, m_costumeBust)

void MAvatarCostumeView::SetData(const MavatarItem& item, GenderType gender, bool onlyDestroy)
{
    onlyDestroy ? Clear() : Load(item.id, ItemType::Costume, gender);
}

void MAvatarCostumeView::ContinueSetData(SceneObject& item)
{
    MoveToLayer(FindDeepChild(ImageRoot(item), "BustHolder"), m_costumeBust);
}

// --- head and neck

REGISTER_COMPONENT(MAvatarBodyItemView, m_skullRight, m_baseRight, m_eyelid)

void MAvatarBodyItemView::SetData(const MAvatarModel& avatar, bool onlyDestroy)
{
    for (const auto& image : {m_skullRight, m_baseRight, m_eyelid})
        image->Object()->SetActive(!onlyDestroy);
    if (onlyDestroy)
        return;
    const char* gender = avatar.gender == MAvatarTypes::GenderType::Male ? "Male" : "Female";
    // The skull's sprite depends on gender, shape and skin colour, the neck's on gender and skin
    // colour, and the eyelid's on skin colour alone. The names built here must match those of the
    // shipped sprites.
    m_skullRight->SetSprite(MAvatarController::GetStaticSprite(
        true, Format("{0}_{1}_{2}", gender, avatar.headShape, avatar.skinColor)));
    m_baseRight->SetSprite(
        MAvatarController::GetStaticSprite(false, Format("{0}_{1}", gender, avatar.skinColor)));
    m_eyelid->SetSprite(MAvatarController::GetStaticSprite(true, Format("Eyelid_{0}", avatar.skinColor)));
}

}
