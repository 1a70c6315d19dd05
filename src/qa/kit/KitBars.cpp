/*
 * Drives the kit's coin balances, level bar, progress bars and slider with sample values.
 * OnCreated makes sure that there is a model with a player and connects the events; the other
 * handlers change that player or a bar and start the matching animation. Earn and Win change the
 * shared player in ModelManager, while Award and Roll leave it as it is.
 */
#include "qa/kit/KitBars.h"

#include "common/base/FormatUtils.h"
#include "engine/scene/Members.h"
#include "engine/ui/Theme.h"
#include "foundation/Wording.h"
#include "rummy/models/RummyModelManager.h"

namespace qa {

using engine::data::FormatWith;
using ui::SliderValueChangingEventPropagator;

REGISTER_COMPONENT(KitBars, m_coins, m_comet, m_from, m_roller, m_level, m_sliding, m_masked, m_checkpoints,
                   m_points, m_clicks, m_drag, m_dragText, Earn, Award, Fly, Roll, Win, ShowEnd, Fill,
                   AddPoints, SetCheckpoints, CountClick)

void KitBars::OnCreated()
{
    // The page can be opened without the game, in which case nobody else has made the models.
    // Existing ones are kept.
    if (!ModelManager::Instance())
        SceneObject::Make("Models")->Add<RummyModelManager>();
    // Taken by reference, so that the assignment below puts the new player into the model itself.
    auto& player = ModelManager::Instance()->user;
    if (!player) {
        auto avatar = std::make_shared<MAvatarModel>();
        avatar->nickName = "Maren";
        // Kept under its own type until gamesPlayed is set, and then handed to the model's player
        // pointer.
        const auto rummyPlayer = std::make_shared<RummyUser>();
        rummyPlayer->gamesPlayed.ginGamesPlayed = 212;
        player = rummyPlayer;
        player->SetMAvatar(avatar);
        player->SetCoins(48'250);
        player->SetLevel(27, 2000, 740, false);
    }

    m_checkpoints->OnProgressionValueChanged.Add(this, &KitBars::ShowPoints);
    m_checkpoints->OnCheckpointReached.Add(this, [this](const ProgressBarCheckpoint& reached) {
        // With this checkpoint reached another one may be next, so the text is written again.
        ShowPoints(m_checkpoints->CurrentProgressionValue());
        reached.GetTopicalSprite()->SetSprite(ui::Theme::Sprites().Find("icon/star"));
        motion::PunchScale(reached.checkpointGo, 0.4F, 0.4, 0);
    });
    // Makes one handler for each text. The inner function copies the pointer to the text, which is
    // a literal and therefore outlives it.
    const auto tell = [this](const char* text) { return [this, text] { m_dragText->SetText(text); }; };
    m_drag->OnSliderValueIncreased.Add(this, tell("louder"));
    m_drag->OnSliderValueDecreased.Add(this, tell("quieter"));
    m_drag->OnSliderPointerUp.Add(this, tell("let go"));
}

void KitBars::OnFirstFrame()
{
    m_level->ShowInitialData();
    // Gives the bar its checkpoints from the start, by the same way as a later call that sets it
    // back.
    SetCheckpoints();
}

void KitBars::Earn(int coins)
{
    ModelManager::Instance()->user->AddCoins(coins);
}

void KitBars::Award()
{
    // Passes the balance as it would be after a gain of 2500, but adds nothing to the player: with
    // 48,250 coins it announces 50,750.
    OnFlyComets.Raise(ModelManager::Instance()->user->GetCoins() + 2500, m_from);
}

void KitBars::Fly()
{
    const auto land = [this] { m_coins->CoinBoxAnimator()->SetTrigger("play"); };
    const Vector3 from = m_from->Position();
    const Vector3 to = m_coins->CoinBoxTarget()->Position();
    // The comet flies by way of a point halfway across and 140 above its start. From (100, 200) to
    // (500, 600) that is (300, 340), and then the target.
    m_comet->waypoints = {{(from.x + to.x) / 2, from.y + 140, 0}, to};
    // The 500 coins are added in a callback of the trail and not here, so the balance does not
    // change at the press itself.
    m_effects.CreateTrail("coins", {from.x, from.y}, {}, 0, [this] { Earn(500); }, land);
}

void KitBars::Roll()
{
    m_roller->RollUpBalance(1'234'567, 1.5F, 0);
}

void KitBars::Win(int xp)
{
    auto& model = *ModelManager::Instance();
    auto& player = *model.user;
    // Keeps the progress from before the gain. It has to be taken before the player changes, or
    // the old values would be lost to the animation.
    model.lastProgress = {player.GetXPInLevel(), player.GetLevelTotalXP(), player.GetLevel()};
    const int64_t all = player.GetXPInLevel() + xp;
    const int64_t threshold = player.GetLevelTotalXP();
    // Reaching the threshold exactly is enough for the next level. With 740 of 2000 points, a gain
    // of 1500 makes 2240: the level rises by one, 240 points carry over, and the new threshold is
    // 2500.
    if (all < threshold)
        player.SetXPInLevel(all, false);
    else
        player.SetLevel(player.GetLevel() + 1, threshold + 500, all - threshold, false);
    m_level->StartProgressAnimation();
}

void KitBars::ShowEnd()
{
    m_level->StopRoutineAndShowEnd();
}

void KitBars::Fill()
{
    // Successive calls give about 0.3, 0.6, 0.9 and 1.2, and then 0 again, since the value is
    // compared with 1 before the next step is added.
    m_filled = m_filled >= 1 ? 0 : m_filled + 0.3F;
    // The round starts again with empty bars, and nothing is animated.
    if (m_filled == 0) {
        m_sliding->Reset();
        m_masked->Setup(0);
        return;
    }
    // Starts from where the call before ended, so that the bar seems to go on: the second call
    // runs from 0.3 to 0.6.
    m_sliding->Setup(m_filled - 0.3F, {{0.25F, {}}, {0.5F, {}}, {0.75F, {}}, {1.F, {}}}, 0.7F);
    m_sliding->StartProgress({.end = m_filled, .onUpdate = [](float) {}});
    m_masked->StartProgress({.end = m_filled, .fillTime = 1.5F, .endEase = motion::Ease::OutCubic});
}

void KitBars::SetCheckpoints()
{
    std::vector<ProgressBarCheckpoint> checkpoints;
    // The size is read before the new entry is added, so the checkpoints get the order ids 0 to 3.
    for (const int points : {50, 150, 400, 1000})
        checkpoints.push_back({.progressBarValue = points,
                               .prefab = Template::Find("qa/kit/Checkpoint"),
                               .orderID = int(checkpoints.size())});
    m_checkpoints->SetCheckpoints(checkpoints);
    m_checkpoints->InitSlider(0, 0, 0.8F);
}

void KitBars::AddPoints(int points)
{
    m_checkpoints->AddProgression(float(points));
}

void KitBars::ShowPoints(float points)
{
    // Beyond the last checkpoint there is no next one, and the points stand alone. So 120 points
    // show as "120 / 150", but 1200 as "1,200".
    const auto* next = m_checkpoints->ClosestUpcomingCheckpoint();
    m_points->SetText(next ? Format("{0:#,##0} / {1:#,##0}", points, next->progressBarValue)
                           : Format("{0:#,##0}", points));
}

void KitBars::CountClick()
{
    // Counts before it formats, so the first click is written with 1 and takes the singular.
    m_clicks->SetText(FormatWith(PluralFormatProvider(), "{0:click;clicks}", ++m_clickCount));
}

REGISTER_COMPONENT(KitCheckpoint, m_text)

void KitCheckpoint::Initialize(const ProgressBarCheckpoint& checkpointData)
{
    m_text->SetText(wording::Amount(checkpointData.progressBarValue));
}

}
