#pragma once

#include "features/bingo/views/BingoLoungeModuleBase.h"

#include "features/framework/util/FeatureUtils.h"

namespace features::bingo {

// Explains bingo at the beginning of a season, and gives the player the first balls.
class BingoFtueView final : public BingoLoungeModuleBase {
    COMPONENT(BingoFtueView)

public:
    void OnCollect();

protected:
    void OnSetModel() override;

private:
    void TryCreateFtue();
    Task<> OnCollectClickRoutine();

    Ref<SceneObject> m_container;
    Ref<SceneObject> m_gift; // A season may give no balls.
    Ref<ui::Label> m_awardedAmount;
    Ref<ui::Button> m_collectButton;
};

// Points at the draw button until the player draws.
class BingoFtueHand final : public BingoLoungeModuleBase {
    COMPONENT(BingoFtueHand)

public:
    void Disable() { m_container->SetActive(false); }

protected:
    void OnSetModel() override;

private:
    Ref<SceneObject> m_container;
};

// Explains each booster and each special tile when the player first meets it.
class BingoBoosterFTUEView final : public BingoLoungeModuleBase {
    COMPONENT(BingoBoosterFTUEView)

public:
    struct NamedContainer {
        std::string name; // as BaseBingoController::GetBoosterFtue returns it
        std::string title;
        std::string text;
        SpritePointer image;

        static const engine::MemberLists& Members();
    };

    void CloseFtue();

protected:
    void OnSetModel() override;

private:
    // Shows the next explanation when nothing flies over the screen any more. The player has to wait for it,
    // because it would cover what they do meanwhile.
    Task<> TryShowFtue();

    std::vector<NamedContainer> m_ftueContainers;
    Ref<SceneObject> m_container;
    Ref<ui::Label> m_title;
    Ref<ui::Label> m_text;
    Ref<ui::Image> m_image;
    std::string m_shown;
    std::shared_ptr<const PulledUI> m_pulledItem; // what the explanation is about
};

}
