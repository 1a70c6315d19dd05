#pragma once

#include "cardGames/marketing/VariantRoomPopup.h"

namespace rummy {

// The variant room of the rummy games: a list of banners, each of which stands for a special table.
class RummyVariantRoomPopup final : public VariantRoomPopup {
    COMPONENT(RummyVariantRoomPopup)

public:
    void Init() override;
    void OnScroll(Vector2 vec) override;

protected:
    void OnFirstFrame() override;
    void OnLateFrame() override;

private:
    void ReopenIfOutdated();
    Ref<VariantCategoryItem> AddItem();
    bool CanScroll() const;

    Ref<SceneObject> m_noDataArrivedMessage;
    Ref<SceneObject> m_loader; // Is shown until the chosen offer has loaded.
};

}
