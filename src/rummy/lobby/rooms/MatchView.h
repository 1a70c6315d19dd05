#pragma once

#include "common/store/VoucherView.h"
#include "engine/ui/Receivers.h"
#include "rummy/models/RummySitAndGoMatch.h"

namespace cardGames {
class MatchRewardsView;
class TableIconsView;
}

namespace rummy {

// The tile of one table offer. A tap that is no part of a swipe joins the table.
class MatchView final : public Component, public ui::HoverReceiver {
    COMPONENT(MatchView)

public:
    void Init(std::shared_ptr<RummySitAndGoMatch> match, float maxStarsMultiplier);
    const std::shared_ptr<RummySitAndGoMatch>& RummyMatch() const { return m_match; }

    // The lock for the player's level. A balance above the table's limit is a second lock of its own.
    void LockMatch();
    void UnlockMatch();
    bool IsLocked() const { return m_isLockedByLevel || m_isLockedByBalance; }
    void UpdateSingleItemView(); // Checks the balance.

    void UpdateVouchers();
    void UpdateCollectibleData();
    void HideCollectibles();
    void UpdateMultiMetaData();
    void UpdateContestIcons(); // Also those of challenges, daily missions and the race.

    void SetSpecialHat(SpritePointer sprite);     // replaces the game's name
    void SetSpecialText(const std::string& text); // on a plate at the tile's lower edge
    void ChangeCardGraphics(SpritePointer background, engine::Colour noRewardColour);
    void ChangeBGTint(engine::Colour colour) { m_bg->SetColour(colour); }

    void Show();
    void Hide();
    void FadeIn(double fadeTime, double delay);
    void FadeOut(double fadeTime, double delay);

    void ConnectToTable();

    void OnPointerEnter(const ui::PointerEventPointer& event) override;
    void OnPointerExit(const ui::PointerEventPointer& event) override;

protected:
    void OnCreated() override;
    void OnDisabled() override;

private:
    void SetRibbon(float maxStarsMultiplier);
    void SetBgAndHat();
    void UpdateMarks();
    void ShowLock();
    void ResetTransition(float alpha, bool isClickable);

    void OnClick();

    bool m_c4p = false;    // The ribbon keeps its own text unless the table has stars.
    bool m_isMock = false; // For display only.
    float m_darkeningFactor = 0.52F;
    Ref<ui::CanvasGroup> m_face; // What a lock dims.
    Ref<ui::Image> m_bg;
    Ref<ui::Image> m_light;
    std::vector<Ref<ui::Image>> m_cards;
    Ref<ui::Label> m_gameTypeText;
    Ref<ui::Image> m_gameTypeImage;
    Ref<SceneObject> m_targetRibbon;
    Ref<ui::LabelBase> m_targetText;
    Ref<ui::LabelBase> m_specialText;
    Ref<SceneObject> m_button;
    Ref<ui::LabelBase> m_betValueText;
    Ref<SceneObject> m_lockIndicator;
    Ref<ui::Label> m_lockText;
    Ref<ui::LabelBase> m_lockedBetValueText;
    Ref<SceneObject> m_ribbonContainer; // Tells of a balance that is too high.
    Ref<ui::Label> m_ribbonText;
    Ref<MatchRewardsView> m_matchRewardsView;
    Ref<VoucherView> m_voucherView;
    Ref<TableIconsView> m_icons;

    std::shared_ptr<RummySitAndGoMatch> m_match;
    motion::Sequence m_transition;
    bool m_isLockedByLevel = false;
    bool m_isLockedByBalance = false;
    bool m_isClickable = true;
};

}
