/*
 * The small parts around the ladder: countdown, balances, lives, jackpot, question and
 * explanation. Those that display model values hook their events in OnModelSet and then draw once
 * themselves, since an event only tells of later changes. The question opens on the model's prompt
 * event and closes on a change of state or a refresh. The explanation is no MiniGamePart and gets
 * its model through the controller's instance.
 */
#include "features/miniGame/views/MiniGameWidgets.h"

#include "features/framework/goods/GoodKinds.h"
#include "features/framework/views/GemCounter.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace features::miniGame {

REGISTER_COMPONENT(MiniGameCountdownView, m_countdownText)
REGISTER_COMPONENT(MiniGameGemsButton)
REGISTER_COMPONENT(MiniGameCloseButton, OnClose)
REGISTER_COMPONENT(MiniGameLives, m_container, m_row, m_icon, m_clipLifeLost)
REGISTER_COMPONENT(MiniGameJackpot, m_goods, m_coins)
REGISTER_COMPONENT(MiniGameTickets, m_ticketAmount, m_fullWord, m_fullTicketsPrompt, ToggleTooltip)
REGISTER_COMPONENT(MiniGameMessage, m_container, m_goods, m_answersToCollect, m_answersToClose,
                   m_clipAttention, Close, CollectPrizes)
REGISTER_COMPONENT(MiniGameInfoButton, OnInfoClick)
REGISTER_COMPONENT(MiniGameInfoView, m_pages, m_backBtn, m_nextBtn, m_indicators, m_withTickets, m_freeClimbs,
                   ShowPage, ChangePage)

namespace {

constexpr const char* playerPrefTicketsFullPrompt = "PromptTicketsFull";

}

// --- the countdown

void MiniGameCountdownView::OnModelSet()
{
    m_model->OnRefreshModel.Add(this, &MiniGameCountdownView::RefreshView);
    RefreshView();
}

void MiniGameCountdownView::RefreshView()
{
    if (!m_model)
        return;
    // Worked out anew from the present time at each refresh. An end date that has passed gives a
    // negative value.
    const auto left = double(m_model->endDate - DateUtils::UnixTimestamp());
    m_timerRoutine = DateUtils::RunTimer(*this, TimeSpan::FromSeconds(left), m_countdownText, "");
}

// --- gems

void MiniGameGemsButton::OnModelSet()
{
    const auto counter = Get<framework::GemCounter>();
    // A refresh reads the balance from the model, while the balance event hands its value straight
    // to the counter. Both handlers are registered under the counter, not under this part.
    const auto show = [this, counter] { counter->SetBalance(m_model->secondaryItemCurrency.balance); };
    m_model->OnRefreshModel.Add(counter.Get(), show);
    m_model->OnItemCurrencyBalanceChanged.Add(counter.Get(), &framework::GemCounter::SetBalance);
    show();
}

// --- leaving

void MiniGameCloseButton::OnClose()
{
    m_controller->LeaveOrAsk();
}

// --- lives

void MiniGameLives::OnModelSet()
{
    m_model->OnLivesChanged.Add(this, &MiniGameLives::UpdateView);
    m_model->OnStateChanged.Add(this, &MiniGameLives::UpdateView);
    m_model->OnRefreshModel.Add(this, &MiniGameLives::UpdateView);
    UpdateView();
}

void MiniGameLives::UpdateView()
{
    m_container->SetActive(!m_model->IsIn(MiniGameModel::minigameStatePending));
    // Icons are only ever added. If the total shrinks, the surplus ones are hidden below and serve
    // again later.
    while (std::ssize(m_icons) < m_model->revivesTotal)
        m_icons.push_back(m_icon->Make(m_row)->Get<motion::Animator>());
    for (int i = 0; i < std::ssize(m_icons); ++i) {
        const auto& icon = m_icons[size_t(i)];
        icon->Object()->SetActive(i < m_model->revivesTotal);
        if (!icon->Object()->IsShown())
            continue;
        // Only a heart that was "on" breaks with a sound; one that was already lost when first
        // drawn goes quietly to "off". With 3 hearts and the revives falling from 2 to 1, the
        // first stays on, the second breaks and the third stays off. A heart in "break" is left
        // alone, so that a further update doesn't cut its animation short.
        const std::string state = icon->CurrentState();
        if (i < m_model->revivesLeft) {
            icon->Play("on");
        } else if (state == "on") {
            icon->Play("break");
            PlayAudioClip(m_clipLifeLost);
        } else if (state != "break") {
            icon->Play("off");
        }
    }
}

// --- the jackpot

void MiniGameJackpot::OnModelSet()
{
    m_model->OnRefreshModel.Add(this, &MiniGameJackpot::UpdateGoods);
    UpdateGoods();
}

void MiniGameJackpot::UpdateGoods()
{
    const int64_t coins = GetGoodsCoinsValue(m_model->jackpotGoods);
    m_coins->SetText(coins > 0 ? wording::Amount(coins) : "");
    // The coins have their own label, so they are taken out of a separate list before the row is
    // filled.
    TollgroveGoodsList others = m_model->jackpotGoods;
    others.ClearGoodsOfType(GoodCoins::goodsCode);
    FillRow(m_goods, others);
}

// --- tickets

void MiniGameTickets::OnModelSet()
{
    m_model->OnMainCurrencyBalanceChanged.Add(this, &MiniGameTickets::UpdateView);
    // Picking a box puts the tip away without touching the stored flag, so it doesn't come back by
    // itself while the tickets stay full.
    m_model->OnChestClicked.Add(this, [this] { m_fullTicketsPrompt->SetActive(false); });
    UpdateView();
}

// The tip is shown once, until the tickets fit in again.
void MiniGameTickets::UpdateView()
{
    const auto feature = m_controller->BaseFeature();
    m_ticketAmount->SetText(wording::Amount(m_model->mainCurrency.balance));
    const bool isFull = m_model->AreTicketsFull();
    m_fullWord->SetActive(isFull);
    // The stored flag holds the last known fullness, so only a change gets past this line. When
    // the tickets become full the tip opens; when they fit in again it closes and the flag is
    // cleared for the next time.
    if (isFull == feature->LoadKeyValue(playerPrefTicketsFullPrompt))
        return;
    m_fullTicketsPrompt->SetActive(isFull);
    feature->SaveKeyValue(playerPrefTicketsFullPrompt, isFull);
}

void MiniGameTickets::ToggleTooltip()
{
    // The tip can be opened by hand only while the tickets are full, but it can be closed at any
    // time.
    m_fullTicketsPrompt->SetActive(m_model->AreTicketsFull() && !m_fullTicketsPrompt->IsActive());
}

// --- the question

void MiniGameMessage::OnModelSet()
{
    // Close raises an event, so it may run only if the question is open. Otherwise each change of
    // state would report a closing that never took place.
    const auto close = [this] {
        if (m_container->IsActive())
            Close();
    };
    m_model->OnMessagePromptOpen.Add(this, &MiniGameMessage::ShowView);
    m_model->OnStateChanged.Add(this, close);
    m_model->OnRefreshModel.Add(this, close);
}

// The back key asks the question, and then leaves the screen. The server keeps the climb.
void MiniGameMessage::ShowView(bool wantsToCollect)
{
    if (m_container->IsActive())
        return m_controller->ExitFeature();
    m_container->SetActive(true);
    m_answersToCollect->SetActive(wantsToCollect);
    m_answersToClose->SetActive(!wantsToCollect);
    FillRow(m_goods, m_model->tierGoods);
    PlayAudioClip(m_clipAttention);
}

void MiniGameMessage::Close()
{
    m_container->SetActive(false);
    m_model->OnMessagePromptClose.Raise();
}

void MiniGameMessage::CollectPrizes()
{
    // Close isn't used here, because it would raise OnMessagePromptClose as well.
    m_container->SetActive(false);
    m_model->OnCollectScreenOpenRequest.Raise(); // The narrator stays away.
}

// --- the explanation

void MiniGameInfoView::OnCreated()
{
    // Without a controller the explanation falls back to the climbs paid with tickets.
    const auto miniGame = MiniGamesController::Instance();
    const bool isFree = miniGame && miniGame->Model()->plan == PlanType::Lobby;
    m_withTickets->SetActive(!isFree);
    m_freeClimbs->SetActive(isFree);
    ShowPage(0);
}

void MiniGameInfoView::ShowPage(int page)
{
    // A step past either end stays on the outer page: with 4 pages, a change of 1 from page 3 asks
    // for 4 and gets 3. ChangePage relies on this and checks nothing itself.
    m_currentPage = std::clamp(page, 0, int(m_pages.size()) - 1);
    for (int i = 0; i < std::ssize(m_pages); ++i)
        m_pages[size_t(i)]->SetActive(i == m_currentPage);
    m_backBtn->SetActive(m_currentPage > 0);
    m_nextBtn->SetActive(m_currentPage + 1 < std::ssize(m_pages));
    m_indicators->SetSilently(m_currentPage);
}

void MiniGameInfoView::ChangePage(int change)
{
    ShowPage(m_currentPage + change);
}

}
