/*
 * Draws a player's level, name and experience, and animates the gain from a match. The fill's x
 * position is the only record of how full the bar is, so an animation goes on from what is on
 * screen. Part turns experience into a share of the level, which SetShare makes a position and
 * ShowProgress a text. StartProgressAnimation runs ProgressBarUpdate, which runs Fill, in one
 * routine that is stopped before a fixed state is drawn. ShowLevel has to come before
 * ShowProgress, since the level decides the number format.
 */
#include "cardGames/lobby/ProgressView.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/models/User.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "common/base/Log.h"
#include "common/base/TextBidiHelper.h"
#include "engine/core/Clock.h"
#include "engine/data/Format.h"
#include "engine/scene/Members.h"
#include "engine/text/Markup.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(ProgressView, m_progressText, m_nameText, m_levelText, m_levelNumber, m_fill, m_xpObject,
                   m_emptyValue, m_autoSetup, LevelUpOverlayClosed)

namespace {

constexpr int levelOfFinerSteps = 21; // from which on the share has a decimal
constexpr double totalFillTime = 2;   // for a whole bar; also the minimum before the completion

// The levels of other players are unchecked input. Without a threshold the progress is 0.
double Part(double xp, int64_t threshold)
{
    return threshold > 0 ? xp / double(threshold) : 0;
}

}

void ProgressView::OnFirstFrame()
{
    if (m_autoSetup)
        MatchFillAndMask();
}

void ProgressView::MatchFillAndMask()
{
    // The mask is the fill's parent. A sprite is copied only if exactly one of them has it;
    // otherwise the log tells why not.
    const auto fill = m_fill->Get<ui::Image>();
    const auto mask = m_fill->Parent()->Get<ui::Image>();
    if (!fill)
        LogError(Format("The bar {0} has no image to fill", Object()->Name()));
    else if (!mask)
        LogWarning(Format("The bar {0} has no mask", Object()->Name()));
    else if (fill->Sprite() && mask->Sprite())
        LogWarning(Format("The fill and the mask of the bar {0} have a sprite each", Object()->Name()));
    else if (fill->Sprite())
        mask->SetSprite(fill->Sprite());
    else if (mask->Sprite())
        fill->SetSprite(mask->Sprite());
    else
        LogError(Format("Neither the fill nor the mask of the bar {0} has a sprite", Object()->Name()));
}

// --- display

void ProgressView::ShowInitialData()
{
    if (const auto player = SignedInPlayer())
        ShowInitialData(player->GetXPInLevel(), player->GetLevelTotalXP(), player->GetLevel());
}

void ProgressView::ShowInitialData(int64_t xp, int64_t threshold, int64_t level)
{
    m_progressBarRoutine.Stop(); // the player has skipped it
    ShowLevel(level);
    SetShare(Part(double(xp), threshold));
    if (xp == 0 && threshold == 0)
        m_progressText->SetText("");
    else
        ShowProgress(double(xp), threshold);
    // The name is the signed-in player's, whatever numbers were passed. To show someone else, call
    // SetUserNameText afterwards.
    if (const auto player = SignedInPlayer())
        SetUserNameText(player->Nickname());
}

std::string ProgressView::FormatProgress(double percentage) const
{
    return m_level < levelOfFinerSteps ? wording::Percent(percentage) : Format("{0:F1}%", percentage);
}

void ProgressView::ShowProgress(double xp, int64_t threshold)
{
    // A hundred would be the next level already.
    const std::string text = FormatProgress(Part(xp, threshold) * 100);
    // Comparing the texts catches rounding too: at level 30, 9996 of 10000 is 99.96, which would
    // be written as 100.0% and becomes 99.9%.
    m_progressText->SetText(text == FormatProgress(100) ? "99.9%" : text);
}

void ProgressView::ShowLevel(int64_t level)
{
    m_level = level;
    if (m_levelNumber)
        m_levelNumber->SetText(level == 0 ? "" : std::to_string(level));
    if (m_levelText)
        m_levelText->SetText(level == 0 ? "" : wording::Level(int(level)));
}

void ProgressView::SetUserNameText(const std::string& name)
{
    m_nameText->SetText(engine::text::Literal(name));
    TextBidiHelper::MakeRTL(m_nameText);
}

void ProgressView::SetShare(double share)
{
    // With the empty position at -167, a share of 0.25 puts the fill at -125.25, which Share turns
    // back into 0.25. The clamp stops the fill at 0 when experience exceeds the threshold.
    m_fill->SetLocalPosition({float(m_emptyValue * (1 - std::clamp(share, 0.0, 1.0))), 0, 0});
}

double ProgressView::Share() const
{
    return m_emptyValue == 0
               ? 0
               : std::clamp(1 - double(m_fill->LocalPosition().x) / double(m_emptyValue), 0.0, 1.0);
}

// --- animating the gain

Routine ProgressView::StartProgressAnimation(double delay)
{
    co_await Seconds(delay);
    StartProgressAnimation();
}

void ProgressView::StartProgressAnimation(bool fastForward, std::function<void(bool)> done)
{
    const auto player = SignedInPlayer();
    if (fastForward || !player) {
        StopRoutineAndShowEnd();
        if (done)
            done(false);
        return;
    }
    const LastProgress& before = ModelManager::Instance()->lastProgress;
    const bool levelsUp = before.level != player->GetLevel();
    // After a level-up the old experience is measured against the old level's threshold, if one
    // was recorded. Only the text goes back to it; the bar fills from where it stands.
    const int64_t threshold = levelsUp && before.levelXP != 0 ? before.levelXP : player->GetLevelTotalXP();
    ShowProgress(double(before.xp), threshold);
    m_progressBarRoutine = ProgressBarUpdate(before.xp, threshold, levelsUp, std::move(done));
}

void ProgressView::StopRoutineAndShowEnd()
{
    m_progressBarRoutine.Stop();
    const auto player = SignedInPlayer();
    if (!player)
        return;
    ShowLevel(player->GetLevel());
    ShowProgress(double(player->GetXPInLevel()), player->GetLevelTotalXP());
    SetShare(Part(double(player->GetXPInLevel()), player->GetLevelTotalXP()));
}

void ProgressView::LevelUpOverlayClosed()
{
    const auto player = SignedInPlayer();
    if (!player)
        return;
    // Empties the bar first, because Fill starts from the share on screen. With 300 of 1200 it
    // then takes 0.5 s to reach a quarter.
    ShowInitialData(0, player->GetLevelTotalXP(), player->GetLevel());
    m_progressBarRoutine = Fill(0, player->GetXPInLevel(), player->GetLevelTotalXP());
}

Routine ProgressView::ProgressBarUpdate(int64_t xp, int64_t threshold, bool levelsUp,
                                        std::function<void(bool)> done)
{
    const auto player = SignedInPlayer();
    if (levelsUp) {
        // However many levels were gained, the bar fills to the end once and then starts empty at
        // the current level.
        co_await Fill(xp, threshold, threshold);
        ShowLevel(player->GetLevel());
        SetShare(0);
        xp = 0;
        threshold = player->GetLevelTotalXP();
    }
    const int64_t end = player->GetXPInLevel();
    // Computed before Fill moves the bar, since TimeTo measures from its present share. From 0.25
    // to 0.75 the bar takes 1 s, which leaves 1 s to wait before the completion.
    const double rest = totalFillTime - TimeTo(Part(double(end), threshold));
    co_await Fill(xp, end, threshold);
    if (rest > 0)
        co_await RealSeconds(rest);
    if (done)
        done(levelsUp);
}

double ProgressView::TimeTo(double share) const
{
    return (share - Share()) * totalFillTime;
}

Routine ProgressView::Fill(int64_t from, int64_t to, int64_t threshold)
{
    if (to > from)
        CardGamesSoundsController::Instance()->xpUpdate();
    const double begin = Clock::RealNow();
    const double startShare = Share();
    const double endShare = Part(double(to), threshold);
    const double time = TimeTo(endShare);
    if (time <= 0) // The new level begins with nothing.
        ShowProgress(double(to), threshold);
    for (double elapsed = 0; elapsed < time;) {
        elapsed = Clock::RealNow() - begin;
        // Progress comes from the clock, not from counted steps, so a slow frame does not stretch
        // the animation. The cap at 1 makes the last pass land on the end values.
        const double part = std::min(elapsed / time, 1.0);
        ShowProgress(std::lerp(double(from), double(to), part), threshold);
        SetShare(std::lerp(startShare, endShare, part));
        co_await RealSeconds(0.02);
    }
}

}
