#pragma once

#include "cardGames/controllers/OverlaysManager.h"
#include "cardGames/quests/models/Quest.h"
#include "common/views/GoodsPanels.h"

namespace rummy::controllers {

using cardGames::views::OverlayBase;
using cardGames::views::OverlayClosedDelegate;

// What the player is taught at the table.
enum class FTUEType : int32_t {
    None,
    Classic,
    Pass,
    FirstGame,
    New,
    PassNew,
    SecondGameTapAndHold,
    SecondGameTapTap,
    AddCard,
    SwitchCard,
    SecondGame,
    ThirdGame,
    FourthGame
};
ENUM_NAMES(FTUEType, None, Classic, Pass, FirstGame, New, PassNew, SecondGameTapAndHold, SecondGameTapTap,
           AddCard, SwitchCard, SecondGame, ThirdGame, FourthGame)

// The overlays of rummy. What each operation shows it also answers with: null if there is no such overlay.
class RummyOverlaysManager final : public cardGames::controllers::OverlaysManager {
    COMPONENT(RummyOverlaysManager)

public:
    using QuestBoostAward = cardGames::quests::models::QuestBoostAward;

    static engine::Ref<RummyOverlaysManager> Instance()
    {
        return OverlaysManager::Instance().As<RummyOverlaysManager>();
    }

    engine::Ref<OverlayBase> ShowWelcomeOverlay(OverlayClosedDelegate closed = {});
    // Listed as "ClassicTutorial", "PassTutorial" and so on.
    engine::Ref<OverlayBase> ShowFTUEOverlay(FTUEType type);
    // A pack of album cards that a match brought.
    engine::Ref<OverlayBase> ShowCollectibleDeckOverlay(int rarity, bool hasCardBoom, int rarityManiaBonus,
                                                        OverlayClosedDelegate closed);
    engine::Ref<OverlayBase> ShowQuestAwardOverlay(const QuestBoostAward& award,
                                                   const std::function<void(const QuestBoostAward&)>& shown);
    engine::Ref<OverlayBase> ShowTopicalAwardOverlay(const common::views::GoodsPointer& goods,
                                                     int64_t newCoinBalance, OverlayClosedDelegate closed);
};

}
