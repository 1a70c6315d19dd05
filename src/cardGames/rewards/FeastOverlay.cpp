/*
 * Puts won goods on a table one at a time, then sends them off to the coin counter, the gem
 * counter or the player's portrait. Init builds the cells and hides them, Show starts the Serve
 * routine, and EndServing brings up the collect button, without which FlyAway can't start. The
 * button's visibility doubles as the state: while it is hidden, Collect only hurries the arrival.
 * Serve and Hurry share m_placed, and m_flying counts the departures that have not landed yet.
 */
#include "cardGames/rewards/FeastOverlay.h"

#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/lobby/BalanceCoinTextbox.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/User.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/CometOverlay.h"
#include "cardGames/rewards/FeastSounds.h"
#include "common/goods/GoodsListView.h"
#include "common/goods/GoodsText.h"
#include "common/services/AndroidBackButtonListener.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Members.h"

namespace cardGames {

REGISTER_COMPONENT(FeastOverlay, m_occasion, m_table, m_tray, m_itemName, m_coinCounter, m_gemCounter,
                   m_portrait, m_collectButton, Hurry, Collect)

namespace {

// Seconds.
constexpr double entrance = 1.4; // of the guests, before the first good
constexpr double betweenGoods = 0.6;
constexpr double fall = 0.45;
constexpr double flight = 0.9;
constexpr double betweenFlights = 0.3;
constexpr double farewell = 0.5;
// Bounds the wait in FlyAway, so that a landing that is not reported can't keep the overlay open.
constexpr double longestFlights = 6;

constexpr int largestRow = 4; // More goods come on a tray, in two rows.
constexpr float trayRim = 100;
constexpr float height = 420; // from which the goods fall

}

void FeastOverlay::Open(const IMSGoodsList& goods, BalanceHold credited, const std::string& occasion,
                        Callback<> done)
{
    OverlaysManager::Instance()->Show<FeastOverlay>(false, std::move(done), goods, credited, occasion);
}

void FeastOverlay::Init(const IMSGoodsList& goods, const BalanceHold& credited, const std::string& occasion)
{
    m_credited = credited;
    m_occasion->SetText(occasion);
    m_goods = GoodsListView::Make(m_table);
    // Coins add one cell, whatever their amount. Five cells make two rows of (5 + 2 - 1) / 2 = 3
    // columns, while four stay in one row of 4. An empty list would give 0 columns, hence the
    // lower bound of 1.
    const int count = goods.CountOfGoods() + (goods.coins.empty() ? 0 : 1);
    const int rows = count > largestRow ? 2 : 1;
    m_tray->SetActive(rows > 1);
    if (rows > 1)
        m_table->SetWidth(m_tray->Size().x - trayRim);
    m_goods->InitGoodsListView(goods, {.columns = std::max((count + rows - 1) / rows, 1),
                                       .rows = rows,
                                       .priority = GoodsListType::CoinsGood,
                                       .visualizeCoins = true,
                                       .showCoinSprite = false});
    const auto cells = m_goods->ItemsHolder()->Children();
    // The index of a child is also the index by which the view knows its kind, and FlyAway relies
    // on the same match. The cells stay hidden until Place shows them.
    for (size_t i = 0; i < cells.size(); ++i) {
        NameItem(cells[i], int(i));
        cells[i]->SetActive(false);
    }
    if (const auto player = SignedInPlayer())
        m_portrait->GetBelow<MAvatarView>(true)->SetAvatarModel(player->GetMAvatar());
}

// Other goods are known by their looks.
void FeastOverlay::NameItem(const Ref<SceneObject>& cell, int index)
{
    const GoodsListType kind = m_goods->GetTypeByIndexRevamp(index);
    if (kind != GoodsListType::Items)
        return;
    const auto label = m_itemName->Make(cell)->Get<ui::LabelBase>();
    // The text may be missing, and then the label keeps what the template gave it.
    GoodsText::Find(m_goods->Goods().Entry(kind, m_goods->GetAdjustedIndexRevamp(index)), kind, this,
                    [label](const std::optional<GoodsText>& text) {
                        if (label && text)
                            label->SetText(text->name);
                    });
}

void FeastOverlay::Show(OverlaysManager* manager, OverlayClosedDelegate closed)
{
    OverlayBase::Show(manager, std::move(closed));
    // The back key acts like the button: a press during the arrival completes the table, and the
    // next one collects.
    if (const auto backKey = AndroidBackButtonListener::Instance())
        backKey->Capture(this, [this] { Collect(); });
    m_music = CardGamesSoundsController::ScreenMusic(FeastSounds::music);
    m_serving = Serve();
}

// --- the goods arrive

Routine FeastOverlay::Serve()
{
    co_await Seconds(entrance);
    const auto goods = m_goods->ItemsHolder()->Children();
    // Place advances m_placed, so the loop needs no counter of its own. Three goods take 1.4 + 3 *
    // 0.6 = 3.2 seconds until the button appears.
    while (m_placed < goods.size()) {
        Place(goods[m_placed]);
        co_await Seconds(betweenGoods);
    }
    EndServing();
}

void FeastOverlay::Place(const Ref<SceneObject>& good)
{
    // The resting place has to be read before the tween starts, because the good then begins 420
    // above it.
    const Vector3 place = good->LocalPosition();
    good->SetActive(true);
    motion::Move(good, place, fall).From(place + Vector3(0, height)).Ease(motion::Ease::OutBounce);
    motion::Scale(good, 1, fall).From(1.6F);
    // Counts the good as placed and picks its sound by the old count: 0, 1 and 2 have their own,
    // and later goods repeat the last.
    FeastSounds::good[std::min(m_placed++, std::size(FeastSounds::good) - 1)]();
}

void FeastOverlay::Hurry()
{
    // The button is visible after EndServing but hidden again during FlyAway, so both have to be
    // checked. Otherwise a late call would cheer again and bring the button back while the goods
    // are leaving.
    if (m_collectButton->IsActive() || m_leaving.IsRunning())
        return;
    const auto goods = m_goods->ItemsHolder()->Children();
    while (m_placed < goods.size())
        Place(goods[m_placed]);
    EndServing();
}

void FeastOverlay::EndServing()
{
    // Drops the Serve routine, which is still waiting when Hurry gets here. If it went on, it
    // would find all goods placed and end the serving a second time.
    m_serving = {};
    FeastSounds::cheer();
    m_collectButton->SetActive(true);
    motion::Scale(m_collectButton, 1, fall).From(0.6F).Ease(motion::Ease::OutBack);
}

// --- and leave

void FeastOverlay::Collect()
{
    if (!m_collectButton->IsActive())
        return Hurry();
    m_collectButton->SetActive(false);
    m_leaving = FlyAway();
}

Routine FeastOverlay::FlyAway()
{
    const auto goods = m_goods->ItemsHolder()->Children();
    // With no goods nothing is in flight either, so only the farewell of 0.5 seconds passes before
    // the overlay hides.
    for (size_t i = 0; i < goods.size(); ++i) {
        Fly(goods[i], m_goods->GetTypeByIndexRevamp(int(i)));
        co_await Seconds(betweenFlights);
    }
    const auto haveLanded = [this] { return m_flying == 0; };
    co_await Until(haveLanded, longestFlights);
    co_await Seconds(farewell);
    HideThis();
}

void FeastOverlay::Fly(const Ref<SceneObject>& good, GoodsListType kind)
{
    const bool areCoins = kind == GoodsListType::CoinsGood || kind == GoodsListType::AdditionalCoins;
    const bool areGems = kind == GoodsListType::MiniGameGems;
    if (areCoins || areGems) {
        FlyToCounter(good, areGems);
        motion::Scale(good, 0, flight).Ease(motion::Ease::InBack);
        return;
    }
    // Landed takes this back when the scaling ends. Movement and scaling both last 0.9 seconds, so
    // the good vanishes as it reaches the portrait.
    ++m_flying;
    motion::MoveInWorld(good, m_portrait->Position(), flight).Ease(motion::Ease::InBack);
    motion::Scale(good, 0.3F, flight).Then(this, [this, good] {
        good->SetActive(false);
        motion::PunchScale(m_portrait, 0.15F, fall);
        Landed();
    });
}

void FeastOverlay::FlyToCounter(const Ref<SceneObject>& good, bool areGems)
{
    constexpr int64_t mostComets = 8;
    const int64_t amount = areGems ? m_goods->Goods().AllGems() : m_goods->Goods().AllCoins();
    const auto counter = (areGems ? m_gemCounter : m_coinCounter)->GetBelow<BalanceCoinTextbox>();
    CometOverlay::Flight course = areGems ? CometOverlay::ToGemBox() : CometOverlay::ToCoinBox();
    // Clamped in 64 bits before the cast, so that a huge amount can't overflow: 3 gems send 3
    // comets, 5000 coins send 8, and 0 still sends one.
    course.numObjects = int(std::clamp<int64_t>(amount, 1, mostComets));
    course.startObject = good;
    course.targetObject = counter->CoinBoxTarget();
    course.animationController = counter->CoinBoxAnimator();
    course.flightTime = float(flight);
    // Asks for all that m_credited holds of this one currency, and leaves the other for its own
    // flight.
    course.held = areGems ? m_credited.Split(0, m_credited.Gems()) : m_credited.Split(m_credited.Coins());
    ++m_flying;
    if (const auto comets = m_manager->Show<CometOverlay>(false, {this, &FeastOverlay::Landed}))
        comets->FlyComets(std::move(course));
}

}
