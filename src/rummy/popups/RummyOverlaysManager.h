#pragma once

#include "cardGames/popups/OverlaysManager.h"
#include "common/goods/IMSGoodsList.h"
#include "rummy/rules/CurrentGame.h"

namespace cardGames {
enum class EndAs;
struct QuestBoostAward;
class ModularEndGameOverlay;
}

namespace rummy {

class WelcomeOverlay;

// The tutorials at the table.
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

// The overlays of rummy. Each operation returns the overlay that it shows, or null if there is no such view.
class RummyOverlaysManager final : public OverlaysManager {
    COMPONENT(RummyOverlaysManager)

public:
    static Ref<RummyOverlaysManager> Instance()
    {
        return OverlaysManager::Instance().As<RummyOverlaysManager>();
    }

    Ref<WelcomeOverlay> ShowWelcomeOverlay(OverlayClosedDelegate closed = {});
    // The views are named "ClassicTutorial", "Rummy51FirstGameTutorial" and so on.
    Ref<OverlayBase> ShowFTUEOverlay(FTUEType type, GameType game = GameType::Gin);
    // The results of the match, over the art of its table.
    Ref<ModularEndGameOverlay> GetModularEndGame(EndAs endAs, bool isStarsMatch, std::pair<int, int> score);
    // A pack of album cards that was won in a match.
    Ref<OverlayBase> ShowCollectibleDeckOverlay(int rarity, bool hasCardBoom, int rarityManiaBonus,
                                                OverlayClosedDelegate closed);
    Ref<OverlayBase> ShowQuestAwardOverlay(const QuestBoostAward& award,
                                           const std::function<void(const QuestBoostAward&)>& shown);
    Ref<OverlayBase> ShowTopicalAwardOverlay(const GoodsPointer& goods, const BalanceHold& won,
                                             OverlayClosedDelegate closed);
};

}
