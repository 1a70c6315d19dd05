// The layers of an avatar view. The editor's cells also use them on their own.
#pragma once

#include "common/avatars/MAvatarModel.h"

namespace cardGames {

class MAvatarView;

// A layer that shows one catalogue item. While the item's bundle is late, and after it has failed, the
// shipped stand-in of its type is shown. Only the item that was requested last is ever placed.
class MAvatarPartView : public Component, public MAvatarTypes {
    COMPONENT(MAvatarPartView)

public:
    void Clear();
    // The view of the item or its stand-in, or null.
    const Ref<SceneObject>& Shown() const { return m_shown; }
    Event<> OnShownChanged;

protected:
    // An empty id shows the stand-in. Asking for the present item again costs nothing.
    void Load(const std::string& itemId, ItemType type, GenderType gender);
    // Adapts a new view to this layer.
    virtual void ContinueSetData(SceneObject& /*item*/) {}
    // Moves a part of the item into another layer of the avatar. It is destroyed with the item.
    void MoveToLayer(const Ref<SceneObject>& part, const Ref<SceneObject>& layer);

private:
    struct Request {
        std::string id;
        ItemType type;
        GenderType gender;
        bool operator==(const Request&) const = default;
    };

    void Show(const Ref<SceneObject>& item);
    void ShowFallback();
    Task<> ShowFallbackIfLate(int serial);
    void SetLoading(bool isLoading);

    Ref<MAvatarView> m_parentAvatar; // null in a part that stands alone
    Ref<SceneObject> m_downloading;  // the loading indication of such a part

    std::optional<Request> m_request;
    int m_serial = 0; // of the latest request
    bool m_isLoading = false;
    Ref<SceneObject> m_shown;
    Ref<SceneObject> m_movedPart;
};

// Shows an outfit, an accessory or a trophy.
class MAvatarItemView final : public MAvatarPartView {
    COMPONENT(MAvatarItemView)

public:
    void SetData(const MavatarItem& item, GenderType gender, bool onlyDestroy = false);

private:
    void ContinueSetData(SceneObject& item) override;

    Ref<SceneObject> m_ground; // the layer for the coloured disc that comes with an outfit
};

// Shows hair, a part of which lies behind the neck.
class MAvatarHairView final : public MAvatarPartView {
    COMPONENT(MAvatarHairView)

public:
    static constexpr int frontSort = 39;
    static constexpr int backSort = 33;

    void SetData(const MavatarItem& item, GenderType gender, bool onlyDestroy = false);

private:
    void ContinueSetData(SceneObject& item) override;

    Ref<SceneObject> m_staticBackHair; // without this layer, draw orders separate the two parts
};

// Shows eye, brow and mouth, in the variant for the head's shape.
class MAvatarStaticFaceView final : public MAvatarPartView {
    COMPONENT(MAvatarStaticFaceView)

public:
    void SetData(const MAvatarModel& avatar, GenderType gender, bool onlyDestroy = false);

private:
    void ContinueSetData(SceneObject& item) override;

    bool m_isFat = false;
};

// Shows a costume, whose shoulders stay still while its head moves.
class MAvatarCostumeView final : public MAvatarPartView {
    COMPONENT(MAvatarCostumeView)

public:
    void SetData(const MavatarItem& item, GenderType gender, bool onlyDestroy = false);

private:
    void ContinueSetData(SceneObject& item) override;

    Ref<SceneObject> m_costumeBust;
};

// Shows the bare head and neck, which are shipped sprites.
class MAvatarBodyItemView final : public Component {
    COMPONENT(MAvatarBodyItemView)

public:
    void SetData(const MAvatarModel& avatar, bool onlyDestroy);

private:
    Ref<ui::Image> m_skullRight;
    Ref<ui::Image> m_baseRight;
    Ref<ui::Image> m_eyelid; // emotions close the eye with it
};

}
