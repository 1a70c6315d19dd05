#pragma once

#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "engine/ui/Receivers.h"

namespace engine::ui {
class PageDots;
}

namespace cardGames {

// Shows all banners of a location as pages that advance by themselves and can be swiped. A tap runs the
// action of the page in view. Without a banner it shows a default one.
class IMSRotatingBannerView final : public Component,
                                    public ui::PressReceiver,
                                    public ui::ReleaseReceiver,
                                    public ui::DragReceiver {
    COMPONENT(IMSRotatingBannerView)

public:
    static constexpr float clickThreshold = 20; // a shorter way of the pointer is a tap

    void InitBannersView();

    void OnPointerDown(const ui::PointerEventPointer& event) override;
    void OnPointerUp(const ui::PointerEventPointer& event) override;
    void OnDrag(const ui::PointerEventPointer&) override {} // keeps the gesture from what lies behind

    Event<> OnDefaultBannerTapped;

private:
    void OnFirstFrame() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void SetBanners();
    void StartAutoScroll(double delay, int direction); // 1 moves to the next page, -1 to the previous one
    void OnMoveComplete(int direction);
    int PageAt(int offset) const;
    void OnTap();

    std::string m_locationPrefix;
    TemplatePointer m_pageTemplate;
    Ref<SceneObject> m_storageBanners; // holds the pages that are in no slot
    Ref<SceneObject> m_activeBanners;  // holds the slots, and moves
    Ref<SceneObject> m_prev;
    Ref<SceneObject> m_curr;
    Ref<SceneObject> m_next;
    Ref<ui::PageDots> m_indicationPoints;
    Ref<SceneObject> m_defaultBanner;
    float m_moveDuration = 0.3F;
    float m_shiftOffset = 400;

    // Two banners get two pages each, so that both neighbouring slots can be filled.
    std::vector<Ref<IMSBannerViewV2>> m_banners;
    int m_currentPage = 0;
    motion::Tween m_move;
    float m_pressX = 0;
    double m_tapsBlockedUntil = 0;
};

}
