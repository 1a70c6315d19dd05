/*
 * Opens the popups of the card games with the data they take and checks the screen, the log and
 * the sounds. The fixture first makes services and a player for them. A typical test shows
 * something through the manager or a popup's own function, looks at the result, and closes
 * everything so that the next one meets an empty screen. Further tests cover what happens around
 * popups: receipts after a lost session, purchases that others present, the return to a mini game,
 * and the headers with the balances.
 */
#include "cardGames/account/BanUserPopup.h"
#include "cardGames/account/DisconnectedPopup.h"
#include "cardGames/account/SettingsPopup.h"
#include "cardGames/albums/AlbumPopups.h"
#include "cardGames/albums/AlbumsArchivePopup.h"
#include "cardGames/lobby/HeaderAbovePopups.h"
#include "cardGames/marketing/VariantRoomPopup.h"
#include "cardGames/marketing/offers/OfferPopup.h"
#include "cardGames/marketing/store/IMSCashierPopup.h"
#include "cardGames/match/C4PQuitPopup.h"
#include "cardGames/platform/signIn/FakeGoogleConnectPopup.h"
#include "cardGames/platform/signIn/GoogleController.h"
#include "cardGames/platform/version/VersionController.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/quests/Quest.h"
#include "cardGames/quests/QuestBoostRewardSummaryPopup.h"
#include "cardGames/quests/QuestPopup.h"
#include "cardGames/quests/QuestRewardPopup.h"
#include "cardGames/quests/QuestStageRewardPopup.h"
#include "cardGames/rewards/GeneralBonusPopup.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/rewards/PurchaseWatch.h"
#include "cardGames/rewards/RateUsPopup.h"
#include "cardGames/rewards/RedeemCodePopup.h"
#include "cardGames/services/MiniGameHost.h"
#include "cardGames/social/ReferRedeemBonusPopup.h"
#include "cardGames/social/SocialController.h"
#include "cardGames/social/SocialPopup.h"
#include "cardGames/store/CashierController.h"
#include "cardGames/store/InsufficientFundsPopup.h"
#include "cardGames/store/PurchaseController.h"
#include "cardGames/store/PurchaseFailedPopup.h"
#include "common/content/RemoteAssetManager.h"
#include "common/popups/AutoMessagePopup.h"
#include "common/popups/FindView.h"
#include "common/popups/GameServerGeneralErrorPopup.h"
#include "common/popups/MessagePopup.h"
#include "common/popups/PopupTest.h"
#include "common/popups/SimplePopups.h"
#include "common/services/LocalDataController.h"
#include "common/services/StateController.h"
#include "common/services/VersionData.h"
#include "engine/device/Machine.h"
#include "engine/device/SocialNetwork.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "rummy/marketing/RummyIMSController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/quests/RummyQuestsController.h"
#include "support/TemporaryFolder.h"

#include <fstream>

using namespace engine;
using namespace cardGames;
using namespace common;
using common::IMSGoodsList;
using common::IMSInteractionZone;
using common::MarketingData;
using Goods = CardGamesPopupManager::Goods;

namespace cardGamesPopupManagerTest {

// Members are built before the constructor's body runs, so the machine, the network and the player
// exist by the time the services are made and the player is handed to the models.
class CatalogueTest : public PopupTest {
protected:
    CatalogueTest()
    {
        SceneObject::Make("Settings")->Add<common::LocalDataController>();
        SceneObject::Make("State")->Add<common::StateController>();
        SceneObject::Make("Google")->Add<cardGames::GoogleController>();
        engine::Template::Make("services/Sounds");
        m_models = SceneObject::Make("Models")->Add<rummy::RummyModelManager>();
        m_models->SetUser(m_player);
        SceneObject::Make("Social")->Add<SocialController>();
    }

    // Empties the screen and the waiting news, then runs the world for a moment so that the
    // removal can finish before the next popup.
    void Close()
    {
        m_manager->RemoveAllPopups();
        m_manager->ForgetNews(); // a receipt waits for the lobby
        m_world.Run(1);
    }
    // The name just labels a failure and is not compared with the popup on screen. The log is
    // checked too, because a view that could not be found or made leaves its message there.
    // Clearing it at the end keeps one popup's messages out of the next check.
    void ExpectPopup(const std::string& name)
    {
        EXPECT_TRUE(m_manager->IsPopupShown()) << name;
        EXPECT_FALSE(Logged("no popup is called") || Logged("could not make")) << name;
        Close();
        m_console.clear();
    }
    // The popup's class is named by the caller and the types of its data are deduced. The view's
    // name comes from the class as well, so a class without a matching view shows up here.
    template <class Popup, class... Data>
    void Opens(Data... data)
    {
        m_manager->Show<Popup>(mode, {}, data...);
        ExpectPopup(std::string(ViewNameOf<Popup>()));
    }

    static constexpr AddMode mode = AddMode::ShowAndRemove;

    device::Machine m_machine{{}};
    device::LocalSocialNetwork m_network;
    Ref<rummy::RummyModelManager> m_models;
    // Shared with the models by the constructor, so a test that changes the level here changes the
    // signed-in player.
    std::shared_ptr<rummy::RummyUser> m_player = std::make_shared<rummy::RummyUser>();
};

TEST_F(CatalogueTest, APopupThatReplacesAnotherIsHeardOnce)
{
    // Lists the clips that are playing, each followed by a space. Two sounds at once would give a
    // longer text and fail the comparison.
    const auto heard = [] {
        std::string clips;
        for (const auto& source : FindAll<sound::AudioSource>())
            clips += source->IsPlaying() ? source->Clip()->Name() + " " : "";
        return clips;
    };
    m_manager->ShowMessagePopup("one", mode);
    m_world.Run(2);
    // The second message takes the place of the first. Without special care the closing of one and
    // the opening of the other would both be heard; just one opening clip is expected.
    m_manager->ShowMessagePopup("two", mode);
    m_world.Run(1);
    EXPECT_EQ(heard(), "popup-open ");
    m_world.Run(1);
    m_manager->HidePopup();
    m_world.Run(1);
    EXPECT_EQ(heard(), "popup-close ");
}

TEST_F(CatalogueTest, EveryPopupTakesWhatItIsGiven)
{
    // Gives the models an entitled bonus for rating, so that the popup that asks for a rating has
    // one to work with.
    m_models->bonuses = {std::make_shared<common::RateUsBonus>()};
    m_models->bonuses[0]->isEntitled = true;
    m_player->SetLevel(50, 10, 0, false);
    const auto marketing = engine::SceneObject::Make("Marketing")->Add<rummy::RummyIMSController>();
    // The subscript is used for its side effect: it makes an empty entry for this location.
    marketing->bannersByLocations["M1"];

    const auto goods = std::make_shared<const IMSGoodsList>();
    const auto zone = std::make_shared<IMSInteractionZone>();
    SceneObject::Make("Quests")->Add<rummy::RummyQuestsController>();
    const auto quest = std::make_shared<Quest>();
    quest->stages = {std::make_shared<QuestStage>()};
    // Both lists of the stage are the same empty object, which is enough for popups that need a
    // list but no particular goods.
    quest->stages[0]->mainImsGoodsList = quest->stages[0]->secondaryImsGoodsList =
        std::make_shared<IMSGoodsList>();

    // The arguments follow what each popup takes when it is shown. Empty callbacks, null-like
    // values and empty goods are used where a popup has to cope without real content.
    Opens<C4PQuitPopup>(500, 100, Callback<>(), Callback<>());
    Opens<RateUsPopup>();
    Opens<DisconnectedPopup>(Callback<>());
    Opens<MaintenancePopup>();
    Opens<GameServerGeneralErrorPopup>("17");
    Opens<BanUserPopup>(CommonUser::AccountStatus());
    Opens<InsufficientFundsPopup>(100);
    Opens<PurchaseFailedPopup>(std::nullopt, false);
    Opens<GeneralBonusPopup>(GeneralBonusPopup::Offer{.awarded = std::make_shared<BonusAwarded>()});
    Opens<ReferRedeemBonusPopup>();
    Opens<RedeemCodePopup>();
    Opens<SocialPopup>(SocialTab::Send);
    Opens<SettingsPopup>();
    Opens<VariantRoomPopup>();
    Opens<QuestPopup>(zone, quest);
    Opens<QuestStageRewardPopup>(goods, goods, BalanceHold(), true);
    Opens<QuestRewardPopup>(quest);
    Opens<QuestBoostRewardSummaryPopup>(goods);
    Opens<AlbumsArchivePopup>();
    Opens<FakeGoogleConnectPopup>(FakeGoogleConnectPopup::Chosen());

    // These open through functions of their own or under another view name, so the template above
    // does not fit them. The lambdas use the goods, the zone and the quest by reference and run
    // before those go out of scope.
    const std::vector<std::function<void()>> others{
        [&] { GoodsReceivedPopup::Open(mode, {}, goods); },
        [&] { IMSCashierPopup::Open(mode, false, false, {}); },
        [&] { m_manager->ShowView<QuestPopup>("IMSQuestOpenTablePopup", mode, {}, zone, quest); },
        [] { AlbumPopups::ShowUnlocked({}); },
        [] { AlbumPopups::ShowTimesUp(false, true); },
        [] { AlbumPopups::ShowComingSoon(true); },
        [] { AlbumPopups::ShowComingSoon(false); },
        [] { VersionController::CheckVersion({.version = 2}, 1, {}); },
    };
    for (size_t i = 0; i < others.size(); ++i) {
        others[i]();
        // The number in a failure is the position in the list above, counted from 0.
        ExpectPopup("number " + std::to_string(i));
    }
    // These views are opened by name alone and get no data.
    for (const char* view : {"FreeCoinsPopup", "QuestBoostInfoPopup", "QuestInfoPopup", "QuestUnlockedPopup",
                             "QAAdminPanelPopup"}) {
        m_manager->AddPopupToQueue(view, mode);
        ExpectPopup(view);
    }
}

TEST(ViewsByType, EachClassThatIsOpenedByTypeHasItsView)
{
    // This test has no fixture, so it has to name the folder with the assets itself before views
    // can be looked up.
    engine::content::SetAssetsFolder(assetsFolder);
    // Guards the loop below: with an empty list it would pass without checking a single class.
    EXPECT_GT(ClassesOpenedByType().size(), 50U);
    for (const engine::ClassInfo* opened : ClassesOpenedByType())
        EXPECT_TRUE(FindView(opened->shortName)) << opened->shortName;
}

TEST_F(CatalogueTest, EachKindOfOfferHasItsPopup)
{
    SceneObject::Make("Marketing")->Add<rummy::RummyIMSController>();
    const auto store = SceneObject::Make("Store");
    store->Add<PurchaseController>();
    store->Add<CashierController>();
    // One template id for each kind of offer. The log is emptied at the start of each round, so a
    // complaint belongs to the id that is named in the failure.
    for (const char* templateId : {"PO", "APO", "OT", "RF", "MG", "BO", "OC", "IA"}) {
        m_console.clear();
        // A fresh zone for each id keeps one offer from affecting the next.
        const auto zone = std::make_shared<IMSInteractionZone>();
        EXPECT_TRUE(OfferOpener::Call(templateId, {zone, AddMode::ShowAndRemove})) << templateId;
        EXPECT_TRUE(m_manager->IsPopupShown()) << templateId;
        EXPECT_FALSE(Logged("no popup is called") || Logged("could not make")) << templateId;
        Close();
    }
    // An id without an opener is refused by the return value, with no exception.
    EXPECT_FALSE(OfferOpener::Call("S1", {}));
}

TEST_F(CatalogueTest, WhatIsNotOpenYetSaysSo)
{
    // Returns the text of the open popup's message and closes the popup. The text is copied before
    // closing, because the label belongs to the popup. "nothing" stands for no popup or one
    // without a message.
    const auto text = [this]() -> std::string {
        const auto popup = m_manager->GetOpenPopup();
        const auto message = popup ? popup->Object()->Find("Message") : nullptr;
        const std::string shown = message ? message->Get<ui::LabelBase>()->Text() : "nothing";
        Close();
        return shown;
    };
    // With no special tables to show, a message opens in place of the room's popup.
    VariantRoomPopup::Open(AddMode::ShowAndKeep);
    EXPECT_EQ(text(), "There are no special tables right now. Please come back later.");
    // The models have no rating bonus in this test, so the question has to end quietly, without a
    // message about a popup that cannot be found.
    RateUsPopup::AskIfEntitled();
    EXPECT_FALSE(Logged("no popup is called")) << "there is no bonus";
}

TEST_F(CatalogueTest, OfWhatComesAfterTheSessionWasLostOnlyAReceiptOutlastsTheNewLogin)
{
    IMSGoodsList goods;
    goods.coins = {500};
    // Showing this popup is what marks the session as lost. What follows is requested while it is
    // open.
    m_manager->AddPopupToQueue("DisconnectPopup", AddMode::ShowAndRemove);
    // Two messages and two receipts are asked for, one of each in either mode, so that neither
    // mode saves a message or loses a receipt.
    for (const auto mode : {AddMode::ShowAndRemove, AddMode::DontShowIfPopupShown}) {
        m_manager->ShowMessagePopup("asked for before", mode);
        GoodsReceivedPopup::Open(mode, {}, std::make_shared<const IMSGoodsList>(goods));
    }
    m_world.Run(1);
    EXPECT_TRUE(m_manager->IsSessionLost());
    m_manager->EndPopups(); // as the login does
    // The receipts appear one after the other: the second comes up after the first has been
    // clicked away.
    for (int receipt = 0; receipt < 2; ++receipt) {
        m_world.Run(2);
        ASSERT_TRUE(Open<GoodsReceivedPopup>());
        Open<GoodsReceivedPopup>()->OnClick();
    }
    m_world.Run(2);
    // With both receipts gone nothing is left, which shows that the two messages were dropped.
    EXPECT_FALSE(m_manager->IsPopupShown());
}

TEST_F(CatalogueTest, SomePurchasesAreShownByOthers)
{
    IMSGoodsList goods;
    goods.mgap = true;
    goods.coins = {500};
    const auto bought = std::make_shared<const IMSGoodsList>(std::move(goods));
    // Returns whether a popup was on screen right after opening, and whether the callback for its
    // end was called by the time everything is closed. The two differ when the receipt is left to
    // somebody else.
    const auto opensPopup = [&](bool isRecovery = false) {
        bool closed = false;
        GoodsReceivedPopup::Open({}, {}, bought, isRecovery, {m_manager.Get(), [&] { closed = true; }});
        const bool opens = m_manager->IsPopupShown();
        m_world.Run(1);
        Close();
        return std::pair(opens, closed);
    };
    const auto marketing = engine::SceneObject::Make("Marketing")->Add<rummy::RummyIMSController>();
    EXPECT_TRUE(opensPopup().first);
    {
        // While this object lives, a new purchase opens no receipt, but the callback must still
        // run or the caller would wait forever. The block ends the watch before the next checks.
        const PurchaseWatch watch;
        EXPECT_EQ(opensPopup(), std::pair(false, true)) << "the caller waits for the popup's end";
        EXPECT_TRUE(opensPopup(true).first) << "the feature does not expect what is restored";
    }
    auto offer = std::make_shared<IMSInteractionZone>();
    offer->templateId = "MG";
    marketing->AddIZone(offer);
    // The offer alone does not hold the receipt back; a deposit event has to lead to it, which is
    // set up below.
    EXPECT_TRUE(opensPopup().first) << "the offer has been made before";
    IMSDecision decision{};
    decision.id = marketing::Decision::ShowPopups;
    decision.interactionZoneIds = {offer->id};
    // Now a successful deposit leads to the mini game's offer, so the receipt stays away, for a
    // new purchase as well as for a restored one.
    marketing->events[IMSController::SuccessDeposit] =
        std::make_shared<IMSEvent>(IMSEvent{IMSController::SuccessDeposit, {decision}});
    for (const bool isRecovery : {false, true})
        EXPECT_FALSE(opensPopup(isRecovery).first) << "a mini game follows";
}

class MiniGame final : public MiniGameHost {
public:
    MiniGame() { ClaimInstance(); }
    bool IsOpen() const override { return true; }
    void OpenMiniGame() override { ++opened; }
    void CloseMiniGame() override {}
    bool AreTicketsFull() const override { return false; }
    int opened = 0;
};

TEST_F(CatalogueTest, TheMiniGameComesBackAfterTheStore)
{
    MiniGame game;
    m_manager->ShowMessagePopup("It stands for the mini game.", {});
    // The store is opened twice on purpose: the return to the game must be arranged once, not once
    // per call. Until the store closes, the game's close event is switched off.
    IMSCashierPopup::OpenGems();
    IMSCashierPopup::OpenGems();
    EXPECT_FALSE(game.triggerCloseEventOnClose);
    EXPECT_EQ(game.opened, 0);
    // The first round closes the store and brings the game back. The second closes an unrelated
    // popup, after which the count must still be 1.
    for (int i = 0; i < 2; ++i) {
        Close();
        EXPECT_EQ(game.opened, 1);
        EXPECT_TRUE(game.triggerCloseEventOnClose);
        m_manager->ShowMessagePopup("Another popup", {});
    }
}

TEST_F(CatalogueTest, TheNewestHeaderHasTheBalances)
{
    using Counter = BalanceCoinTextbox;
    const auto coins = [] { return Counter::Shown(Counter::BalanceType::Coins); };
    // There is no header yet, so there is no counter to return.
    EXPECT_FALSE(coins());
    const auto lobby = Template::Make("lobby/CoinBox");
    const auto endOfMatch = Template::Make("lobby/CoinBox");
    // Both headers have a coin counter; the one made last is used.
    EXPECT_TRUE(coins()->Object()->IsBelow(endOfMatch.Get()));
    // Switching the newer header off hands the role back to the lobby's counter, so coins are not
    // sent to something invisible.
    endOfMatch->SetActive(false);
    EXPECT_TRUE(coins()->Object()->IsBelow(lobby.Get()));

    const auto gems = Template::Make("lobby/GemBox");
    // Raising names one balance, so the gem box is lifted above the popups while the coin box
    // keeps its place. A raised box takes no input, and lowering gives both settings back.
    for (const bool onTop : {true, false}) {
        if (onTop)
            HeaderAbovePopups::Raise(Counter::BalanceType::Gems);
        else
            HeaderAbovePopups::LowerAll();
        EXPECT_EQ(gems->Get<ui::Canvas>()->Overrides(), onTop);
        EXPECT_FALSE(lobby->Get<ui::Canvas>()->Overrides());
        EXPECT_EQ(gems->Get<ui::CanvasGroup>()->TakesInput(), !onTop) << "the store must not open then";
    }
}

}
