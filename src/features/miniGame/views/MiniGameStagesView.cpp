/*
 * Draws the ladder, with the stages spread along a path, the portrait on the current stage and a
 * flag on the best one. RefreshView brings the number, places and kinds of the stages in line with
 * the model, while a change of the current stage only replays their states. MoveAvatar advances
 * the model one stage at a time and walks the portrait after it. Stages count from 0 in the code,
 * but from 1 on the labels and in the lists of safe and super stages.
 */
#include "features/miniGame/views/MiniGameStagesView.h"

#include "features/framework/util/TollgroveLogger.h"

namespace features::miniGame {

REGISTER_COMPONENT(MiniGameStageView, m_anim, m_regularStageObject, m_safeStageObject, m_superStageObject)
REGISTER_COMPONENT(MiniGameAvatar, m_avatarObject)
REGISTER_COMPONENT(MiniGameStagesView, m_stage, m_path, m_holder, m_avatar, m_flag, m_movementSpeed,
                   m_clipMove)

namespace {

constexpr float flagOnLastStage = 1.2F;

bool Includes(const std::vector<int>& numbers, int number)
{
    return std::ranges::find(numbers, number) != numbers.end();
}

}

// --- a stage

void MiniGameStageView::Init(int number, Kind kind)
{
    m_regularStageObject->SetActive(kind == Kind::Regular);
    m_safeStageObject->SetActive(kind == Kind::Safe);
    m_superStageObject->SetActive(kind == Kind::Super);
    for (const auto& label : Object()->GetAllBelow<ui::LabelBase>(true))
        label->SetText(std::to_string(number));
}

void MiniGameStageView::Show(const std::string& state)
{
    m_anim->Play(state);
}

// --- the portrait

void MiniGameAvatar::OnModelSet()
{
    m_controller->BaseFeature()->Host().general->InitializePlayerAvatar(m_avatarObject);
    // The whole object goes away while the climb is pending, not just the picture in it.
    const auto update = [this] { Object()->SetActive(!m_model->IsPending()); };
    m_model->OnStateChanged.Add(this, update);
    m_model->OnRefreshModel.Add(this, update);
    update();
}

// --- the ladder

void MiniGameStagesView::OnModelSet()
{
    m_model->OnRefreshModel.Add(this, &MiniGameStagesView::RefreshView);
    m_model->OnCurrentStageChanged.Add(this, &MiniGameStagesView::ShowStages);
    m_model->OnGoodsChanged.Add(this, &MiniGameStagesView::RefreshView);
    RefreshView();
}

void MiniGameStagesView::RefreshView()
{
    // Stages are taken off and added at the end, so an index in m_stages remains the stage's
    // number and the rest are reused.
    while (std::ssize(m_stages) > m_model->stagesAmount) {
        m_stages.back()->Object()->Destroy();
        m_stages.pop_back();
    }
    while (std::ssize(m_stages) < m_model->stagesAmount)
        m_stages.push_back(m_stage->Make(m_holder)->Get<MiniGameStageView>());

    // The path has a point for each of the usual stages. More of them are smaller.
    const float size = std::min(1.F, float(m_path->ChildCount()) / float(m_model->stagesAmount));
    for (int stage = 0; stage < m_model->stagesAmount; ++stage) {
        const int number = stage + 1;
        const bool isSafe = Includes(m_model->safeStages, number);
        const bool isSuper = Includes(m_model->superStages, number);
        if (isSafe && isSuper)
            TollgroveLogger::ErrorFormat("MiniGame stage {0} was configured as both safe and super - using "
                                         "regular stage as fallback",
                                         stage);
        using Kind = MiniGameStageView::Kind;
        m_stages[size_t(stage)]->Object()->SetLocalPosition(PositionOf(stage));
        // With 10 points on the path, 20 stages get a scale of 0.5, while 10 or fewer keep the
        // full size.
        m_stages[size_t(stage)]->Object()->SetLocalScale(size);
        // Equal flags mean neither or both, and either way the stage is a regular one.
        m_stages[size_t(stage)]->Init(number, isSafe == isSuper ? Kind::Regular
                                              : isSafe          ? Kind::Safe
                                                                : Kind::Super);
    }
    ShowStages();
    // The portrait is set down at once here; only MoveAvatar makes it walk.
    m_avatar->SetLocalPosition(PositionOf(m_model->currentStage));
    SetFlag(false);
}

void MiniGameStagesView::ShowStages()
{
    const int current = m_model->currentStage;
    const bool isPending = m_model->IsIn(MiniGameModel::minigameStatePending);
    // With current stage 2, stages 0 and 1 are darkened, 2 plays its entry and those from 3 on are
    // idle. Before a climb all of them are idle.
    for (int stage = 0; stage < std::ssize(m_stages); ++stage)
        m_stages[size_t(stage)]->Show(isPending || stage > current ? "idle"
                                      : stage == current           ? "entry"
                                                                   : "darken");
}

// The stages divide the path evenly, whatever their number.
Vector3 MiniGameStagesView::PositionOf(int stage) const
{
    const int last = m_path->ChildCount() - 1;
    // With 5 points and 9 stages, stage 3 lies at 3 * 4 / 8 = 1.5, halfway between points 1 and 2.
    // The lower bound of 1 avoids a division by zero when there is a single stage.
    const float along = float(stage * last) / float(std::max(1, m_model->stagesAmount - 1));
    // The last stage falls exactly on the last point, which has no successor. It is therefore
    // reached as a full step from the point before, so the path needs at least two points.
    const int before = std::min(int(along), last - 1);
    const Vector3 from = m_path->Child(before)->LocalPosition();
    const Vector3 to = m_path->Child(before + 1)->LocalPosition();
    return from + (to - from) * (along - float(before));
}

Task<> MiniGameStagesView::MoveAvatar(int stages)
{
    // The last stage is checked before each step, so a skip longer than the rest of the ladder
    // ends there.
    for (; stages > 0 && !m_model->IsLastStage(); --stages) {
        PlayAudioClip(m_clipMove);
        // The model moves first, because the target of the walk is read from its current stage.
        m_model->AddToCurrentStage(1);
        co_await motion::Move(m_avatar, PositionOf(m_model->currentStage), m_movementSpeed);
    }
    SetFlag(true);
}

void MiniGameStagesView::SetFlag(bool animate)
{
    const int best = m_model->maxStageReached;
    m_flag->SetActive(best > m_model->minRecordStage);
    m_flag->SetLocalPosition(PositionOf(best));
    // The best stage counts from 0, so in a ladder of 10 it is the last one at 9.
    m_flag->SetLocalScale(best + 1 == m_model->stagesAmount ? flagOnLastStage : 1);
    // The exchange stands first so that the new stage is stored even when nothing is animated. The
    // flag then grows only if its stage differs from the one last set.
    if (std::exchange(m_flagStage, best) != best && animate && m_flag->IsShown())
        m_flag->Get<motion::Animator>()->Play("grow", 0);
}

}
