#pragma once

#include "cardGames/lobby/MetaType.h"
#include "cardGames/lobby/TableMarks.h"
#include "common/goods/IMSGoodsList.h"
#include "common/popups/PopupManager.h"
#include "foundation/MarketingCodes.h"

namespace cardGames {

// A feature beside the matches, as the lobby, the table and the results know it. The class that runs the
// feature derives from this. It describes the feature once, in OnCreated, and then answers for it; the
// button on the shelf, the introduction and everything else that all features have follow from that.
//
//     void FairService::OnCreated()
//     {
//         Describe({.name = "Fair",
//                   .title = "Village Fair",
//                   .service = "fair",
//                   .minLevel = {"MinFairLevel", 12},
//                   .button = {.view = "fair/FooterButton", .position = 7, .settings = "fair"},
//                   .introduction = {.view = "FairLobbyFTUE", .shownFlag = "Fair_FTUE_Shown"},
//                   .openers = {{.action = marketing::Action(240),
//                                .open = [this](auto) { OpenScreen(); }}}});
//     }
class Feature {
public:
    // Its button in the lobby, which shows the feature's state (docs/extension-points.md).
    struct Button {
        std::string view{}; // It uses the template lobby/footer/FeatureButton. No view means no button.
        int position = 0;   // among the others, unless the remote settings give an order
        // Its remote settings begin with it: "album" for "album_footer_hours_threshold".
        std::string settings{};
        int countdownHours = 24;            // before the end, unless the remote settings say otherwise
        bool isInLeftPanel = false;         // and not on the shelf
        bool isInMiddle = false;            // of the shelf, wherever its position would be
        std::vector<GoodsListType> goods{}; // When the player has won such goods, they fly to the button.
        // What a click is reported as, to the analytics and as the player's activity.
        std::string clickEvent{};
        std::string clickActivity{};
    };
    // Shown once to each player for whom the feature is open and running.
    struct Introduction {
        std::string view{};
        std::string shownFlag{};  // the player's stored value
        std::string offSwitch{};  // a remote setting
        bool isShownAgain = true; // to a player who has never played in this application
    };
    // A way into the feature for marketing. Decisions wait for their turn among the popups (the mode is
    // DontShowIfPopupShown), while a click on a zone acts at once (ShowAndRemove). It is only called while
    // the feature is open to the player. Otherwise a click tells the level that opens it, and a decision does
    // nothing.
    struct Opener {
        std::optional<marketing::Decision> decision{};
        std::optional<marketing::Action> action{};
        std::function<void(PopupManager::AddMode mode)> open{};
        // The screen opens when no popup is left, so a click closes the offer that it was made on.
        bool waitsForPopups = false;
    };
    // A marketing event that the feature raises from its screen, as a rule because the player lacks something
    // there and has asked for it.
    struct ScreenOffer {
        enum class Lack {
            Items, // The offer comes up again when the player has bought the gems for it.
            Gems,
            Nothing
        };
        marketing::Event event{};
        Lack lack = Lack::Items;
        // The screen closes, and opens again when the last popup has closed. Otherwise the offer opens over
        // it.
        bool leavesScreen = false;
        MetaType feature{}; // is filled in by Describe
    };
    // Its panel in the strip beside the game (TableBannerView.h), which has few places.
    struct TablePanel {
        std::string view{};
        int position = 0;          // The lowest are the first to get a place.
        int number = -1;           // Remote settings may order the panels by these.
        bool isForResults = false; // It only gets the place that the strip adds for the results.
    };
    // What matches bring for the feature.
    struct Item {
        std::string sprite{};
        int rowInResults = 0;                         // The summary shows the lowest first.
        GoodsListType goods = GoodsListType::Invalid; // if they are among the match's goods
    };
    struct LevelSetting {
        std::string setting{};
        int byDefault = 1;
    };

    struct Description {
        MetaType name{};
        std::string title{};   // as the player reads it
        std::string image{};   // a sprite that stands for it
        std::string service{}; // Its name on the server. What an ended season owes has it.
        int number = 0;        // Remote settings may use it in place of the name.
        LevelSetting minLevel{};
        Button button{};
        Introduction introduction{};
        std::vector<Opener> openers{};
        std::vector<ScreenOffer> offers{};
        std::vector<std::string> offerLocations{}; // of banners that offer items which the player lacks
        TablePanel panel{};
        TableMarks::Look mark{};                     // of the tables that count for it (MarkOf)
        std::map<std::string, std::string> places{}; // The views that fill a FeaturePlace, by its name.
        Item item{};
        MetaType turnsWith{};       // The two are never open together, and share a place on the shelf.
        bool spendsGems = false;    // The header shows the gems to players for whom the feature is open.
        std::string testersPanel{}; // The testers' menu opens it.
    };

    // A bar on the button. It is hidden at 0, and reads "60%" without a text of its own.
    struct Progress {
        float fill = 0;
        std::string text{};
    };

    virtual ~Feature() = default;

    static Ref<Feature> Find(const MetaType& name); // or null
    static std::vector<Ref<Feature>> All();         // by name
    // Returns null for an event that no feature raises from its screen.
    static const ScreenOffer* OfferOf(marketing::Event event);
    static bool OffersItemsAt(const std::string& location);

    const Description& About() const { return m_description; }
    bool IsOffered() const;      // A level of -1 closes it to everybody.
    bool IsOpenToPlayer() const; // The player has its level.

    // Shows the introduction, if the feature is running, and notes that the player has seen it.
    void Introduce() const;

    // The answers below may have changed.
    Event<> OnData;

    virtual int MinLevel() const;
    virtual bool IsRunning() const = 0;
    virtual bool HasButton() const { return true; } // A remote setting may hide it.
    virtual void OpenScreen() = 0;                  // The player has pressed its button.
    virtual bool CanOpenScreen() const { return IsRunning(); }

    // While it runs: the time to its end. Less than 1 starts no countdown.
    virtual int64_t RemainingSeconds() const { return 0; }
    // While it doesn't: whether it has been announced. The button then stays and says "Coming soon".
    virtual bool IsComingSoon() const { return false; }
    // The countdown to the end has run out. Returns whether the feature goes on nevertheless, as when another
    // contest is still open. Otherwise the button closes or leaves until there are new data.
    virtual bool GoesOnAfterCountdown() { return false; }

    virtual int Badge() const { return 0; }
    // A prize waits on the screen. The button says so in place of the time or the progress.
    virtual bool HasPrize() const { return false; }
    virtual Progress ButtonProgress() const { return {}; }
    // Fills parts of the button that only this feature has. It runs in every state.
    virtual void DressButton(SceneObject& /*button*/) {}

    virtual std::optional<TableMark> MarkOf(const Match& /*offer*/) const { return std::nullopt; }
    virtual int ItemsWon() const { return 0; } // in the last match

protected:
    // Adds the feature to the game. It leaves when its object is destroyed.
    void Describe(Description description);

private:
    void TellWhyClosed() const;

    Description m_description;
};

}
