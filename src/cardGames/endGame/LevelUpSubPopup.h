#pragma once

#include "cardGames/endGame/EndGameController.h"
#include "common/models/LevelData.h"

namespace cardGames {

class FlexibleCoinsCometOrigin;
class ModularEndGameOverlay;

// The phase that celebrates a new level. The results fade out meanwhile, and the level's coins fly to the
// header. It may offer a video for more.
class LevelUpSubPopup : public Component, public ISkippablePhase {
    COMPONENT(LevelUpSubPopup)

public:
    static constexpr const char* levelUpVideoBonusBannerLocation = "V3";

    void Setup(const LevelData& data);
    void Disable() { Object()->SetActive(false); }
    void Play() override;
    void Skip() override;
    void OnBack(); // declines the video

    void ShowVideoButton(const Bonus& videoBonus);
    Routine OnWatchVideo();
    Routine OnCloseLevelUp();

protected:
    virtual bool ShowsCoinSprite() const { return true; }

private:
    void FlyComet(); // the clip calls it
    void OfferVideoOrClose();
    Ref<ModularEndGameOverlay> Overlay() const;

    Ref<ui::LabelBase> m_level;
    Ref<FlexibleCoinsCometOrigin> m_reward;
    Ref<SceneObject> m_goods; // what the level brings besides coins
    Ref<ui::Button> m_skipButton;
    Ref<ui::LabelBase> m_bottomText;
    Ref<SceneObject> m_videoGroup;
    Ref<ui::LabelBase> m_videoText;

    int64_t m_coinsAmount = 0;
    bool m_areCoinsSent = false;
    bool m_isClosed = false;
};

}
