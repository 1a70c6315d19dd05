/*
 * Fills one table tile from a match and keeps its marks, voucher and locks current. Init stores
 * the match and draws the tile once; later, events from the table marks, the voucher controller
 * and the player's balance call the same update methods again. Two separate flags, for level and
 * for balance, feed ShowLock, which redraws what depends on them. The fades, Show and Hide share
 * one transition and the clickable flag that OnClick checks before it connects. Init has to come
 * before LockMatch or UnlockMatch, because ShowLock reads the match.
 */
#include "rummy/lobby/rooms/MatchView.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/TableMarkViews.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/Log.h"
#include "common/services/ExperimentsManager.h"
#include "common/services/LocalDataController.h"
#include "foundation/Wording.h"
#include "rummy/lobby/rooms/PageView.h"
#include "rummy/lobby/rooms/WorldViewManager.h"
#include "rummy/match/MatchLobby.h"
#include "rummy/models/TableTexts.h"
#include "rummy/store/RummyVoucherController.h"

namespace rummy {

REGISTER_COMPONENT(MatchView, m_c4p, m_isMock, m_darkeningFactor, m_face, m_bg, m_light, m_cards,
                   m_gameTypeText, m_gameTypeImage, m_targetRibbon, m_targetText, m_specialText, m_button,
                   m_betValueText, m_lockIndicator, m_lockText, m_lockedBetValueText, m_ribbonContainer,
                   m_ribbonText, m_matchRewardsView, m_voucherView, m_icons, OnClick)

namespace {

const std::string balanceLimitExperiment = "16";

}

void MatchView::OnCreated()
{
    TableMarks::Changed.Add(this, &MatchView::UpdateMarks);
    if (const auto vouchers = RummyVoucherController::Instance())
        vouchers->OnVouchersAdded.Add(this, &MatchView::UpdateVouchers);
    if (const auto player = SignedInPlayer())
        player->OnBalanceChange.Add(this, &MatchView::UpdateSingleItemView);
}

// --- What the tile shows

void MatchView::Init(std::shared_ptr<RummySitAndGoMatch> match, float maxStarsMultiplier)
{
    // The match must not be null. It is stored first because the steps below read it from the
    // member.
    m_match = std::move(match);
    const std::string buyIn = wording::ShortAmount(m_match->buyIn);
    m_betValueText->SetText("<sprite=coin> " + buyIn);
    m_lockedBetValueText->SetText("<sprite=coin-dim> " + buyIn);
    SetSpecialText(RiskText(*m_match));
    SetRibbon(maxStarsMultiplier);
    SetBgAndHat();
    UpdateVouchers();
    UpdateMarks();
    UpdateSingleItemView();
}

void MatchView::SetRibbon(float maxStarsMultiplier)
{
    // A target of 1 counts as turbo unless the table is won by rounds, where 1 is an ordinary goal
    // that GoalText words.
    const bool isTurbo = m_match->subVariant == SubVariant::Turbo ||
                         (m_match->target == 1 && m_match->winType != WinType::Rounds);
    if (maxStarsMultiplier > 1 || !m_c4p)
        m_targetText->SetText(WithStars(isTurbo ? "Turbo" : GoalText(*m_match), maxStarsMultiplier));
}

void MatchView::SetBgAndHat()
{
    const auto& look = WorldViewManager::Instance()->LookOf(m_match->worldId);
    ChangeCardGraphics(look.cloth, look.noRewardTint);
    m_gameTypeText->SetText(GameTitle(*m_match));

    // The tile's place among its siblings goes into the choice of cards. m_cards needs at least as
    // many images as there are codes, since at() throws beyond its end.
    const auto codes = EmblemCards(*m_match, Object()->SiblingIndex());
    for (size_t i = 0; i < codes.size(); ++i)
        m_cards.at(i)->SetSprite(Format("card/{0}", codes[i]));
}

void MatchView::ChangeCardGraphics(SpritePointer background, engine::Colour noRewardColour)
{
    m_bg->SetSprite(std::move(background));
    m_matchRewardsView->SetNoRewardGraphic(noRewardColour);
}

void MatchView::SetSpecialHat(SpritePointer sprite)
{
    // The name and the image exclude each other, and a null sprite brings the name back. The
    // sprite is moved last because both lines before it still test it.
    m_gameTypeText->Object()->SetActive(!sprite);
    m_gameTypeImage->Object()->SetActive(bool(sprite));
    m_gameTypeImage->SetSprite(std::move(sprite));
}

void MatchView::SetSpecialText(const std::string& text)
{
    m_specialText->SetText(text);
    m_specialText->Object()->Parent()->SetActive(!text.empty());
}

void MatchView::UpdateVouchers()
{
    if (!m_voucherView)
        return;
    // Hiding the voucher first means that the early returns below leave none from an earlier
    // update on show.
    m_voucherView->Object()->SetActive(false);
    const auto player = SignedInPlayer();
    const auto vouchers = RummyVoucherController::Instance();
    const auto group = vouchers ? vouchers->GetVouchersByRummyMatch(m_match) : nullptr;
    if (!group || !player || player->GetLevel() < m_match->minLevel)
        return;
    Log(Format("Table {0} shows a voucher of {1}", m_match->id, group->vouchersValue));
    m_voucherView->SetData(group);
    m_voucherView->Object()->SetActive(true);
    // This method is itself the handler and runs again on each update, so the old subscription
    // goes before the new one is added. Otherwise they would pile up.
    group->OnVoucherUpdate.Remove(this, &MatchView::UpdateVouchers);
    group->OnVoucherUpdate.Add(this, &MatchView::UpdateVouchers);
}

void MatchView::UpdateMarks()
{
    // The subscription dates from OnCreated, so marks can change before Init has supplied a match.
    if (!m_match)
        return;
    UpdateCollectibleData();
    UpdateMultiMetaData();
}

void MatchView::UpdateCollectibleData()
{
    m_matchRewardsView->UpdateCollectibleData(*m_match);
}

void MatchView::HideCollectibles()
{
    m_matchRewardsView->HideCollectibles();
}

void MatchView::UpdateMultiMetaData()
{
    UpdateContestIcons();
    m_matchRewardsView->UpdateMultiMetaData(*m_match);
}

void MatchView::UpdateContestIcons()
{
    m_icons->UpdateIcons(*m_match);
}

// --- Locks

void MatchView::LockMatch()
{
    // The exchange sets the flag and tells its old value at once. A repeated call is only logged,
    // and redrawing the lock again does no harm.
    if (std::exchange(m_isLockedByLevel, true))
        LogWarning("tried to lock a locked match");
    ShowLock();
}

void MatchView::UnlockMatch()
{
    if (!std::exchange(m_isLockedByLevel, false))
        LogWarning("tried to unlock an unlocked match");
    ShowLock();
}

void MatchView::UpdateSingleItemView()
{
    if (!m_match)
        return;
    const auto player = SignedInPlayer();
    const int64_t limit = m_match->maxBalance; // 0 means that there is none.
    // The limit itself is still allowed: with a limit of 5000, a balance of 5000 stays open and
    // 5001 locks, provided the experiment's value is 1.
    const bool isTooHigh = player && limit > 0 && player->GetCoins() > limit &&
                           ExperimentsManager::Instance()->GetValue(balanceLimitExperiment) == 1;
    // Stores the new state and stops if it is the old one, so a balance change redraws the tile
    // only when it crosses the limit.
    if (std::exchange(m_isLockedByBalance, isTooHigh) == isTooHigh)
        return;
    m_ribbonText->SetText(
        LocalDataController::Instance()->GetSetting("TooLowText", "You are too rich for this table"));
    ShowLock();
}

void MatchView::ShowLock()
{
    const float brightness = IsLocked() ? m_darkeningFactor : 1;
    m_face->SetTint({brightness, brightness, brightness, 1});
    for (const auto& part :
         {m_targetRibbon.Get(), m_button.Get(), m_matchRewardsView->Object(), m_icons->Object()})
        part->SetActive(!IsLocked());

    m_lockIndicator->SetActive(IsLocked());
    // When both locks hold, the level lock wins: its text shows and the ribbon about the balance
    // stays hidden.
    m_ribbonContainer->SetActive(m_isLockedByBalance && !m_isLockedByLevel);
    m_lockText->Object()->Parent()->SetActive(m_isLockedByLevel);
    // A minimum level of -1 marks a table that has not opened yet, so no level is named.
    m_lockText->SetText(m_match->minLevel == -1 ? "Upcoming" : wording::Level(m_match->minLevel));
}

// --- Page transitions

void MatchView::ResetTransition(float alpha, bool isClickable)
{
    // A sequence that kept running would go on changing scale and alpha, and a fade-in would make
    // a hidden tile clickable at its end.
    m_transition.Stop();
    Object()->SetLocalScale(1);
    Get<ui::CanvasGroup>()->SetAlpha(alpha);
    m_isClickable = isClickable;
}

void MatchView::Show()
{
    ResetTransition(1, true);
}

void MatchView::Hide()
{
    ResetTransition(0, false);
}

void MatchView::FadeIn(double fadeTime, double delay)
{
    // Hide stops the previous transition and makes the tile transparent and unclickable. It then
    // shrinks from 1.15 to its normal size and takes clicks only after the delay and the fade are
    // over.
    Hide();
    Object()->SetLocalScale(1.15F);
    m_transition = motion::Sequence(this)
                       .Delay(delay)
                       .Append(motion::Scale(Object(), 1, fadeTime).Ease(motion::Ease::OutBack))
                       .Join(motion::Fade(Get<ui::CanvasGroup>(), 1, fadeTime))
                       .Then(this, [this] { m_isClickable = true; })
                       .Play();
}

void MatchView::FadeOut(double fadeTime, double delay)
{
    m_transition.Stop();
    // Clicks are refused from the start, even while the delay still runs.
    m_isClickable = false;
    m_transition = motion::Sequence(this)
                       .Delay(delay)
                       .Append(motion::Scale(Object(), 0.97F, fadeTime))
                       .Join(motion::Fade(Get<ui::CanvasGroup>(), 0, fadeTime))
                       .Play();
}

// --- The pointer

void MatchView::OnClick()
{
    if (m_isClickable && !m_isMock)
        ConnectToTable();
}

void MatchView::ConnectToTable()
{
    // The lobby controller explains a level lock itself. A balance lock is explained on the tile.
    if (m_isLockedByBalance && !m_isLockedByLevel)
        return;
    // Reached with a level lock too, but not with a balance lock alone. The tile's guaranteed
    // packs are stored before the connection starts.
    ModelManager::Instance()->guaranteedPack = m_matchRewardsView->GetGuaranteedPacks();
    MatchLobby::Instance()->ConnectToTable(m_match);
}

void MatchView::OnPointerEnter(const ui::PointerEventPointer&)
{
    // During a page change the fades drive the tile's scale, and a hover animation would compete
    // with them.
    if (PageView::InTransitionAnimation() || IsLocked())
        return;
    motion::Scale(Object(), 1.02F, 0.15);
    motion::Fade(m_light, 1, 0.15);
}

void MatchView::OnPointerExit(const ui::PointerEventPointer&)
{
    motion::Fade(m_light, 0, 0.15);
    // The light goes out in any case, but the scale is left to a running page change.
    if (!PageView::InTransitionAnimation())
        motion::Scale(Object(), 1, 0.075);
}

// A room that is left under the pointer gets no exit event.
void MatchView::OnDisabled()
{
    motion::Fade(m_light, 0, 0);
    Object()->SetLocalScale(1);
}

}
