/*
 * Shows one quest with its momentum, its stages and a countdown. InstantiatePrefab builds the
 * content, starts an animation of the progress and then listens for new quest data. The animation
 * runs over many frames and keeps in m_stepsShown how many stages it has passed, so that a refresh
 * in between repaints only those as completed. A click to collect goes to QuestsController, whose
 * answer frees the buttons again. The popup closes when the time is over or the controller no
 * longer has the quest.
 */
#include "cardGames/quests/QuestPopup.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/quests/MomentumView.h"
#include "cardGames/quests/ProgressView.h"
#include "cardGames/quests/QuestStepPositionOnScroll.h"
#include "cardGames/quests/QuestStepView.h"
#include "cardGames/quests/QuestsController.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "common/base/FindDeepChild.h"
#include "common/popups/PopupManager.h"
#include "engine/motion/Animator.h"
#include "engine/sound/AudioSource.h"
#include "foundation/DateUtils.h"

namespace cardGames {

REGISTER_COMPONENT(QuestPopup, m_originalMomentum, m_boostMomentum)

namespace {

constexpr double pauseBeforeProgress = 1;
constexpr double pauseOfMusic = 1.5;
// A stage that fills up entirely takes about 25 frames at this pace, and the current one would
// take about 50 for its full length. The speed thus depends on the frame rate.
constexpr float fullStagePerFrame = 0.04F;
constexpr float currentStagePerFrame = 0.02F;

}

void QuestPopup::Init(ZonePointer zone, std::shared_ptr<Quest> quest)
{
    m_model = std::move(quest);
    IMSPopup::Init(std::move(zone));
}

// It may have waited in the queue until the quest was over.
void QuestPopup::Show(PopupManager* manager)
{
    IMSPopup::Show(manager);
    CloseIfExpired();
}

void QuestPopup::InstantiatePrefab()
{
    // The base makes m_prefabInstance, and the lookups below need it.
    IMSPopup::InstantiatePrefab();
    if (const auto animator = m_prefabInstance->GetBelow<motion::Animator>()) {
        animator->SetTrigger("Appearance");
        animator->SetTrigger("BGMusic");
    }
    if (!IsGameSceneActive())
        PauseLobbyMusic();
    WireButton(FindDeepChild(Object(), "QuestionMark"), [this] { OnInfoClick(); });
    ShowMomentum();
    SetDeepActive(Object(), "Main", true);
    if (const auto timer = FindDeep<ui::LabelBase>(Object(), "ActiveTimerText"))
        DateUtils::CountDownTo(*this, m_model->endDate, timer, "", [this] {
            // The controller hears of the end first, and then the popup checks whether it has to
            // close.
            QuestsController::TellOfTheEnd();
            CloseIfExpired();
        });
    // The steps must exist before the animation starts, as it ends at once when m_steps is empty.
    // Subscribing comes last, so a refresh finds the steps in place.
    MakeSteps();
    SetupAsAScrollQuest();
    StageProgressAnimation(QuestsController::Instance()->lastStageSeenQuestPopup);
    QuestsController::Instance()->OnQuestsDataReceived.Add(this, &QuestPopup::UpdateRewardedVisuals);
}

// A short tune of the popup takes its place.
Routine QuestPopup::PauseLobbyMusic()
{
    // The object is held in a named local so that it lasts through the wait and goes when the
    // routine ends, 1.5 seconds later. A temporary would be gone at once.
    const auto silence = CardGamesSoundsController::ScreenMusic::Silence();
    co_await Seconds(pauseOfMusic);
}

void QuestPopup::ShowMomentum()
{
    const auto place = FindDeepChild(Object(), "MomentumPlaceholder");
    if (!place)
        return;
    // The content may bring samples in this place. They are hidden before the real view is made,
    // or both would show.
    for (const auto& sample : place->Children())
        sample->SetActive(false);
    const bool isBoost = m_model->questVersion == QuestVersion::Boost;
    (isBoost ? m_boostMomentum : m_originalMomentum)
        ->Make<MomentumView>(place)
        ->Init(m_model->currentMomentumData, isBoost ? "" : "Back to ×1 in ");
}

void QuestPopup::SetupAsAScrollQuest()
{
    if (const auto scroll = Object()->GetBelow<QuestStepPositionOnScroll>())
        scroll->ShowStage(m_model->currStageIndex);
}

// --- the stages

void QuestPopup::MakeSteps()
{
    // The content chooses the format of the prizes by the name of the active child under "Format".
    // If several are active the last one counts, and if none is, the default stays.
    const auto formats = FindDeepChild(Object(), "Format");
    std::string format = "BalanceWithCoinSprite";
    for (const auto& each : formats ? formats->Children() : std::vector<Ref<SceneObject>>())
        if (each->IsActive())
            format = each->Name();
    const auto holder = FindDeepChild(Object(), "QuestStagesHolder");
    for (const auto& place : holder ? holder->Children() : std::vector<Ref<SceneObject>>()) {
        // Numbers start at 1. With five places and three stages, places 1 to 3 get a view and the
        // others are switched off. If there are fewer places than stages, the later stages have no
        // step, so indexes have to be checked against m_steps and not numStages.
        const int number = int(m_steps.size()) + 1;
        place->SetActive(number <= m_model->numStages);
        if (!place->IsActive())
            continue;
        m_steps.push_back(place->Add<QuestStepView>());
        m_steps.back()->Init(*m_model, number, format, [this](int stage) { OnCollect(stage); });
    }
}

// With stage index 1 seen last, index 3 now and 40 percent of it done, step 0 appears completed at
// once, steps 1 and 2 fill up one after the other, and step 3 stops at 0.4.
Routine QuestPopup::StageProgressAnimation(int startFromStageIndex)
{
    if (m_steps.empty())
        co_return;
    // The index may be -1 or lie past the last step, so it is clamped before it is used on
    // m_steps.
    const int current = std::clamp(m_model->currStageIndex, 0, int(m_steps.size()) - 1);
    for (m_stepsShown = 0; m_stepsShown < std::min(startFromStageIndex, current); ++m_stepsShown)
        m_steps[size_t(m_stepsShown)]->CompletedStage(*m_model);
    m_steps[size_t(m_stepsShown)]->ShowProgress(0);
    m_steps[size_t(m_stepsShown)]->StopMarker();
    co_await RealSeconds(pauseBeforeProgress);

    for (; m_stepsShown <= current; ++m_stepsShown) {
        const Ref<QuestStepView> step = m_steps[size_t(m_stepsShown)];
        const bool isFull = m_stepsShown < m_model->currStageIndex; // The player may be past the last one.
        const float target =
            isFull ? 1 : float(std::max(0, m_model->currentStageData->StageProgressPercent())) / 100;
        SetDeepActive(Object(), "FillFX", true);
        for (float fill = 0; fill < target; fill += isFull ? fullStagePerFrame : currentStagePerFrame) {
            step->ShowProgress(fill);
            co_await NextFrame();
        }
        // The loop stops short of the target, so the exact value is set here.
        step->ShowProgress(target);
        step->StopMarker();
        // Leaving the loop here keeps m_stepsShown at the unfinished step, so
        // UpdateRewardedVisuals doesn't paint it as completed.
        if (target < 1)
            break;
        step->CompletedStage(*m_model);
        PlaySound(m_stepsShown + 1 < int(m_steps.size()) ? "VMarkFX" : "DoneFX");
    }
    SetDeepActive(Object(), "FillFX", false);
    // Stored only at the end: an animation that doesn't get this far leaves the old value, and the
    // next popup starts from there.
    QuestsController::Instance()->lastStageSeenQuestPopup = current;
}

void QuestPopup::PlaySound(std::string_view name)
{
    if (const auto sound = FindDeep<engine::sound::AudioSource>(Object(), name))
        sound->Play();
}

void QuestPopup::UpdateRewardedVisuals()
{
    // The controller may hold a newer object for the same quest. If it has none, the old model
    // stays, since CloseIfExpired still needs its id.
    if (const auto quest = QuestsController::Instance()->FindQuest(m_model->questId))
        m_model = quest;
    for (int index = 0; index < m_stepsShown; ++index)
        m_steps[size_t(index)]->CompletedStage(*m_model);
    // CollectStages raises the event before it answers the claim, so the buttons stay off here
    // until the answer comes.
    EnableCollectButtons(!m_isClaiming);
    CloseIfExpired();
}

// --- the prizes

void QuestPopup::OnCollect(int stageNumber)
{
    if (std::exchange(m_isClaiming, true))
        return;
    EnableCollectButtons(false);
    // The callback runs after a success, after a failure and also when the stage isn't found, so
    // m_isClaiming is reset in all three cases.
    QuestsController::Instance()->CollectStageFromPopup(m_model, stageNumber, {this, [this] {
                                                                                   m_isClaiming = false;
                                                                                   EnableCollectButtons(true);
                                                                               }});
}

void QuestPopup::EnableCollectButtons(bool areEnabled)
{
    for (const auto& step : m_steps)
        step->EnableCollectButton(areEnabled);
}

// --- the information, and the end

void QuestPopup::OnInfoClick()
{
    const bool isBoost = m_model->questVersion == QuestVersion::Boost;
    PopupManager::Instance()->ShowView<PopupBase>(isBoost ? "QuestBoostInfoPopup" : "QuestInfoPopup",
                                                  PopupManager::AddMode::ShowAndKeep);
}

// It waits until the popup of the information has closed.
void QuestPopup::CloseIfExpired()
{
    if (!m_model)
        return;
    if (DateUtils::TotalSeconds(m_model->endDate) <= 0 ||
        !QuestsController::Instance()->FindQuest(m_model->questId))
        HideWhenInFront();
}

}
