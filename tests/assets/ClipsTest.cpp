/*
 * Checks that the shipped clips make the calls the game waits for, and that they fit the templates
 * that play them. ClipCallProblem follows one state of a view's clip and describes what is wrong,
 * or gives an empty text; Wiring compares the clips of a whole template with the components and
 * nodes around its Animators. The last test turns both checks on small made-up clips, to show that
 * they do find faults. Both kinds of test set the assets folder for themselves, since it is shared
 * by the whole program.
 */
#include "support/ClipCalls.h"
#include "support/ClipWiring.h"
#include "support/ErrorText.h"
#include "support/TemporaryFolder.h"

#include "engine/content/Assets.h"
#include "engine/data/Xml.h"
#include "engine/scene/Template.h"

#include <fstream>

using namespace engine;
using motion::Clip;

namespace clipsTest {

// The game's flow waits for these calls, and hangs if one is missing. A feature's own tests may check its
// clips in the same way.
struct Row {
    // The view names the clip and also the component that has the operation: view Bell with
    // operation Ring stands for Bell.Ring.
    std::string view;
    std::string state;
    std::string operation;
};
// A state has one row for each call awaited from it, so "open card" of ShuffleView has two. Names
// must match the clip's own spelling, spaces and capitals included. A row that fails does not stop
// the ones after it.
const std::vector<Row> awaitedCalls{
    {"ModularEndGameOverlay", "play_phase1", "FinishedInitialResultAnimation"},
    {"ModularEndGameOverlay", "play_phase1", "ShowStarsFTUETooltip"},
    {"ModularEndGameOverlay", "play_phase1", "SummaryBGFadeInAnimDone"},
    {"LevelUpSubPopup", "levelUp", "FlyComet"},
    {"DailyBonusPopup", "Init", "ShowGlowOnDay"},
    {"DailyBonusPopup", "PrizePage", "CollectReward"},
    {"DailyBonusPopup", "Invite", "SetFacebookConnectTextMessage"},
    {"SearchingForPlayerPopup", "opening", "ShowCancelButton"},
    {"SearchingForPlayerPopup", "Found", "AnimationDone"},
    {"SearchingForPlayerPopup", "Started", "ExitToLoadDone"},
    {"PlayerStartOppoStart", "playerStart", "OnPlayerOppoStartAnimDone"},
    {"PlayerStartOppoStart", "oppoStart", "OnPlayerOppoStartAnimDone"},
    {"OverlayEndRound", "normal", "HideAndContinue"},
    {"OverlayEndRound", "gin", "HideAndContinue"},
    {"OverlayEndRound", "cut", "HideAndContinue"},
    {"KnockAnimation", "ClientKnock", "AnimateTableToEndRoundPerspective"},
    {"KnockAnimation", "ClientGin", "AnimateTableToEndRoundPerspective"},
    {"KnockAnimation", "OppoKnock", "AnimateTableToEndRoundPerspective"},
    {"KnockAnimation", "OppoGin", "AnimateTableToEndRoundPerspective"},
    {"KnockAnimation", "TableToMeld", "OnAnimTableToEndRoundDone"},
    {"KnockAnimation", "TableToNormalAnim", "StartShuffleAnimation"},
    {"Rummy51GoingOut", "clientHunt", "AnimateTableToEndRoundPerspective"},
    {"Rummy51GoingOut", "PlayerLastCard", "AnimateTableToEndRoundPerspective"},
    {"Rummy51GoingOut", "OppoHunt", "AnimateTableToEndRoundPerspective"},
    {"Rummy51GoingOut", "OppoLastCard", "AnimateTableToEndRoundPerspective"},
    {"Rummy51OverlayEndRound", "Hunt", "UpdateScore"},
    {"Rummy51OverlayEndRound", "GoingOut", "UpdateScore"},
    {"ShuffleView", "shuffle", "OnShuffleEnd"},
    {"ShuffleView", "open card", "OnOpenCardDone"},
    {"ShuffleView", "open card", "OnDealEnd"},
    {"ShuffleView", "Op_Draw", "OnOpponentAnimationDone"},
    {"ShuffleView", "Op_Pickup", "OnOpponentAnimationDone"},
    {"ShuffleView", "Op_Discard", "OnOpponentDiscard"},
    {"PickerInGameView", "Enter", "OnCometAnimationEnded"},
    {"PiggyHeaderView", "deposit", "OnPiggyAnimationDone"},
    {"PiggyHeaderView", "reject", "OnPiggyAnimationDone"},
    {"PiggyHeaderView", "filled", "OnPiggyAnimationDone"},
    {"PiggyPopup", "break", "TimelinePiggyShowRewardsAfterAnimation"},
    {"PiggyPopup", "break", "FlyCoinsComet"},
    {"TopicalsInGameView", "award", "EventExit"},
    {"TopicalsInGameView", "gin", "EventExit"},
    {"CollectiblesPacksView", "CardsDelt", "SetAnimationSequenceDone"},
    {"CollectiblesInfoFTUE", "come", "AllowToProceed"},
    {"CollectiblesGiftLevelUpOverlay", "giftLevelUp", "Close"},
    {"CollectibleDeckOverlay", "pack", "AnimationDone"},
    {"CollectibleDeckOverlay", "rare pack", "AnimationDone"},
    {"QuestBoostRewardOverlay", "arrive", "FlyBag"},
    {"ContestWinPopup", "Exit", "StartClaimProcess"},
    {"ContestPanelView", "Contest_Placement", "RefreshPlayers"},
    {"ContestPanelView", "Entering_The_Contest", "RefreshPlayers"},
    {"ChallengeView", "unlocking", "AnimationEnded"},
    {"ChallengeView", "completing", "AnimationEnded"},
    {"ButtonsSpinView", "Best Sort To Hunt", "OnAnimationDone"},
    {"ButtonsSpinView", "Hunt To Best Sort", "OnAnimationDone"},
};

class ShippedClips : public testing::Test {
protected:
    // Set for each test anew, because FindWhatIsMissing points the same setting to a temporary
    // folder.
    ShippedClips() { content::SetAssetsFolder(assetsFolder); }
};

TEST_F(ShippedClips, MakeTheAwaitedCalls)
{
    for (const auto& [view, state, operation] : awaitedCalls)
        EXPECT_EQ(ClipCallProblem(view, state, operation), "");
}

TEST_F(ShippedClips, FitTheTemplatesThatPlayThem)
{
    // The clip that is found is not used: finding it is the test, and an error on the way becomes
    // the text that is compared with "".
    for (const std::string& name : Clip::AllNames())
        EXPECT_EQ(ErrorText([&] { Clip::Find(name); }), "");
    for (const std::string& name : Template::AllNames()) {
        if (name.starts_with("dormant/"))
            continue; // Their classes are linked only into their own tests.
        const auto found = Template::Find(name);
        // Must stop the test here, as the next step reads through the result.
        ASSERT_TRUE(found) << name;
        EXPECT_EQ(Wiring(found->Draft()).problems, std::vector<std::string>());
    }
}

// --- the checks themselves

class Bell : public Component {
    COMPONENT(Bell)

public:
    void Ring() {}
    void Fall() {}
};
// Only operations named here can be found by name, which is why Bell.Fly is reported as no
// operation further down.
REGISTER_COMPONENT(Bell, Ring, Fall)

TEST(ClipChecks, FindWhatIsMissing)
{
    const TemporaryFolder folder;
    content::SetAssetsFolder(folder.path);
    std::filesystem::create_directory(folder.path + "/clips");
    // The clip has one state for each outcome: "swing" ends and goes on to "rest", which calls
    // Ring, while "toll" loops with no exit, moves the node Rope and calls Fall.
    std::ofstream(folder.path + "/clips/Bell.xml")
        << "<clip for='Bell'><state name='swing' length='1'><exit to='rest'/></state>"
           "<state name='rest'><call>Ring</call></state>"
           "<state name='toll' length='1' loop='true'><move node='Rope'>0: 1 "
           "1</move><call>Fall</call></state></clip>";
    // "swing" makes no call itself. The check follows its exit to "rest" and finds Ring there, so
    // a call counts when it comes in a later state.
    EXPECT_EQ(ClipCallProblem("Bell", "swing", "Ring"), "");
    // Fall is called in the clip, but only in "toll", which cannot be reached from "swing".
    EXPECT_EQ(ClipCallProblem("Bell", "swing", "Fall"), "Bell: \"swing\" does not call Bell.Fall");
    // The call is there, yet a state that loops without an exit is reported all the same.
    EXPECT_EQ(ClipCallProblem("Bell", "toll", "Fall"), "Bell: \"toll\" never ends");
    EXPECT_EQ(ClipCallProblem("Bell", "gone", "Ring"), "no clip for Bell has a state \"gone\"");
    EXPECT_EQ(ClipCallProblem("Bell", "swing", "Fly"), "no operation Bell.Fly");

    const auto problems = [](std::string_view view) {
        // ReadDraft needs a list for its own messages. They are dropped, so that the results hold
        // nothing but what Wiring finds.
        std::vector<std::string> ignored;
        return Wiring(Template::ReadDraft(data::ParseXml(view, "view"), ignored)).problems;
    };
    // The layout that fits: Bell sits on the object above the Animator, and Rope is a child of the
    // Animator's object. Neither the calls nor the move lacks its target.
    EXPECT_EQ(
        problems("<object><Bell/><object><Animator clip='Bell'/><object name='Rope'/></object></object>"),
        std::vector<std::string>());
    // With neither Bell nor Rope there are three problems, in the order of the clip's states: Ring
    // from "rest", then Rope and Fall from "toll". "view:1" is the name given to ParseXml and the
    // line of the element.
    EXPECT_EQ(problems("<object><Animator clip='Bell'/></object>"),
              std::vector<std::string>({"view:1: Bell calls \"Ring\"", "view:1: Bell moves \"Rope\"",
                                        "view:1: Bell calls \"Fall\""}));
    // A clip without a file gives this one message, with the path that was tried.
    EXPECT_EQ(problems("<object><Animator clip='Gong'/></object>"),
              std::vector<std::string>({"no clip clips/Gong.xml"}));
    // The Bell clip came from the temporary folder, so it should not stay loaded for the tests
    // that follow.
    Clip::ReleaseUnused();
}

}
