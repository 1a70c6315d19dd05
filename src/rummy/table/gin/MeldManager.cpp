#include "rummy/table/gin/MeldManager.h"

#include "common/base/Log.h"
#include "rummy/models/RummyPlayer.h"
#include "rummy/models/RummyTable.h"
#include "rummy/services/RummySoundsController.h"
#include "rummy/table/BaseTableAnimationView.h"
#include "rummy/table/DrawOrder.h"
#include "rummy/table/TableView.h"
#include "rummy/table/gin/DeadwoodView.h"
#include "rummy/table/gin/KnockAnimation.h"
#include "rummy/table/gin/MeldView.h"
#include "rummy/table/hand/BaseHandView.h"

namespace rummy {

namespace {

constexpr float firstMeldLeft = 39;
constexpr float gapBetweenMelds = 41;
constexpr float meldHeight = 250;
constexpr int mostMeldsInHand = 3;

constexpr double betweenMeldsDelay = 0.33;
constexpr double delayBeforeDeadwood = 0.25;
constexpr double delayBeforeOppoDeadwood = 0.2;
constexpr double meldAddCardsInitialDelay = 0.15;
constexpr double sequencingSafetyDelay = 0.05;
constexpr double meldAddBetweenCardDelay =
    MeldView::liftOffTime + MeldView::landInMeldTime + sequencingSafetyDelay;
constexpr double foldingTime = 0.6;
constexpr double foldingFadeTime = 0.04;

std::function<void()> Reporting(const char* step)
{
    return [step] { TableView::Instance()->AnimationEventDone(step); };
}

}

REGISTER_COMPONENT(MeldManager, m_client, m_opponent, m_meldTemplate)

REGISTER_RECORD(MeldManager::Side, meldsHolder, deadwood)

void MeldManager::OnCreated()
{
    m_opponent.isOpponent = true;
    if (const auto screen = TableView::Instance())
        screen->OnClearCards.Add(this, &MeldManager::FoldCards);
}

Ref<BaseTableAnimationView> MeldManager::Table() const
{
    return Get<BaseTableAnimationView>();
}

void MeldManager::ArrangeMeldsSorting(bool playerKnocked)
{
    opponentKnocked = !playerKnocked;
    const Side& knocker = playerKnocked ? m_client : m_opponent;
    const Side& other = playerKnocked ? m_opponent : m_client;
    knocker.meldsHolder->SetLastSibling();
    other.meldsHolder->SetLastSibling();
    knocker.deadwood->Object()->SetLastSibling();
    other.deadwood->Object()->SetLastSibling();
}

int MeldManager::BaseOrder(const Side& side) const
{
    return DrawOrder::melds + (!side.isOpponent && opponentKnocked ? mostMeldsInHand : 0);
}

void MeldManager::StartNewEndGameSequence()
{
    currGameEndGameData = {};
    TableView::Instance()->ResetAnimationSequence();
    ClearAllMelds();
}

void MeldManager::ClearAllMelds()
{
    m_client.melds.clear();
    m_opponent.melds.clear();
}

// --- the steps

void MeldManager::PlayerBuildMelds()
{
    const std::vector<Meld> melds = currGameEndGameData.playerMelds;
    for (const Meld& meld : melds)
        Table()->GetTableModel()->GetPlayer(0)->hand.RemoveSomeCards(meld);
    BuildMelds(m_client, melds);
}

// The melds have left the fan. What remains is the deadwood, with the cards that will be laid off.
void MeldManager::PlayerBuildLeftovers()
{
    BuildLeftovers(m_client, Table()->handView->GetCardsInHand(false));
}

void MeldManager::BuildPlayerAdds()
{
    BuildAdds(m_client, m_opponent, currGameEndGameData.playerAdds);
}

void MeldManager::BuildOppoMelds()
{
    Table()->HideDeckAndPile();
    BuildMelds(m_opponent, currGameEndGameData.oppoMelds);
}

void MeldManager::BuildOppoLeftovers()
{
    CardsList leftovers = currGameEndGameData.oppoDeadwood;
    for (const AddOperation& add : currGameEndGameData.oppoAdds)
        leftovers.push_back(add.card);
    std::ranges::stable_sort(leftovers, std::greater(), &Card::rank);
    BuildLeftovers(m_opponent, leftovers);
}

void MeldManager::BuildOppoAdds()
{
    BuildAdds(m_opponent, m_client, currGameEndGameData.oppoAdds);
}

// --- laying out

// The player's cards come out of the fan. The opponent's are made beyond the top of the screen.
CardViews MeldManager::CardsFor(const Side& side, const CardsList& cards) const
{
    CardViews views;
    for (const Card card : cards) {
        if (!side.isOpponent) {
            views.push_back(Table()->handView->GetCardViewFromCard(card));
            continue;
        }
        const auto& view = views.emplace_back(Table()->MakeCard(Table()->opponentHolder));
        view->SetCard(card);
        view->Object()->SetName("MeldCard_" + card.ToString());
        view->Object()->SetLocalPosition({0, view->Object()->Height()});
    }
    return views;
}

void MeldManager::BuildMelds(Side& side, const std::vector<Meld>& melds)
{
    const auto done = Reporting("BuildMeldsDone");
    if (melds.empty())
        return done();
    float left = firstMeldLeft;
    for (int i = 0; i < std::ssize(melds); ++i) {
        const Meld& meld = melds[size_t(i)];
        const auto object = m_meldTemplate->Make(side.meldsHolder);
        object->SetFirstSibling();
        object->SetSize({MeldView::WidthFor(int(meld.size())), meldHeight});
        object->SetLocalPosition({left, 0});
        left += object->Width() + gapBetweenMelds;

        const auto view = side.melds.emplace_back(object->Get<MeldView>());
        view->meldId = meld.id;
        view->Init(CardsFor(side, meld), betweenMeldsDelay * i, BaseOrder(side) + i, side.isOpponent,
                   &meld == &melds.back() ? done : nullptr);
    }
}

void MeldManager::BuildLeftovers(const Side& side, const CardsList& leftovers)
{
    side.deadwood->SetSortingOrder(BaseOrder(side) + int(side.melds.size()));
    side.deadwood->Init(CardsFor(side, leftovers),
                        side.isOpponent ? delayBeforeOppoDeadwood : delayBeforeDeadwood, side.isOpponent,
                        Reporting("BuildLeftoverDone"));
}

// A lay-off that names an unknown meld or card is left out, so that the round still comes to its end.
void MeldManager::BuildAdds(const Side& from, const Side& onto, const std::vector<AddOperation>& adds)
{
    struct Flight {
        Ref<MeldView> meld;
        Ref<CardView> card;
        bool toLeft;
    };
    const CardViews deadwood = from.deadwood->Cards();
    std::vector<Flight> flights;
    for (const AddOperation& add : adds) {
        const auto meld = std::ranges::find_if(
            onto.melds, [&](const Ref<MeldView>& each) { return each && each->meldId == add.meldID; });
        const auto card =
            std::ranges::find(deadwood, add.card, [](const auto& each) { return each->cardModel; });
        if (card == deadwood.end())
            LogError(add.card.ToString() + " was laid off, but is not in the hand");
        else if (meld != onto.melds.end())
            flights.push_back({*meld, *card, add.attachToLeft});
    }

    const auto done = Reporting("DoAddsDone");
    if (flights.empty())
        return done();
    for (int i = 0; i < std::ssize(flights); ++i) {
        const Flight& flight = flights[size_t(i)];
        flight.meld->AddCardToMeld(flight.card, flight.toLeft,
                                   meldAddCardsInitialDelay + meldAddBetweenCardDelay * i,
                                   &flight == &flights.back() ? done : nullptr);
    }
}

// --- clearing

void MeldManager::FoldCards()
{
    const int most = std::max(FoldMelds(m_client), FoldMelds(m_opponent));
    if (most > 0)
        RummySoundsController::Instance()->playFoldingCards();
    // The table's way back ends with the next deal, so it is played also when there was nothing to fold.
    m_restoring = RestoreTableAfter(most > 0 ? foldingTime + foldingFadeTime * most : 0);
}

Routine MeldManager::RestoreTableAfter(double seconds)
{
    co_await Seconds(seconds);
    Get<KnockAnimation>()->AnimTableToNormal();
}

int MeldManager::FoldMelds(const Side& side)
{
    CardViews cards;
    for (const auto& meld : side.melds)
        if (meld)
            std::ranges::copy(CardsUnder(*meld->Object()), std::back_inserter(cards));
    std::ranges::copy(side.deadwood->Cards(), std::back_inserter(cards));

    const int count = int(cards.size());
    const Vector3 middle = side.meldsHolder->ToLocal({0, side.meldsHolder->Position().y});
    for (int i = 0; i < count; ++i) {
        const auto& card = cards[size_t(i)];
        motion::StopAllOf(card->Object());
        card->Object()->SetParent(side.meldsHolder);
        motion::Move(card, middle, foldingTime).Ease(motion::Ease::InOutCubic);
        card->FadeCard(foldingTime + foldingFadeTime * (count - 1 - i), 0, motion::Ease::InQuad, true);
    }
    return count;
}

void MeldManager::DestroyAllCards()
{
    m_restoring.Stop();
    for (const Side* side : {&m_client, &m_opponent}) {
        for (const auto& child : side->meldsHolder->Children())
            child->Destroy();
        side->deadwood->ResetDeadwood();
    }
    ClearAllMelds();
}

}
