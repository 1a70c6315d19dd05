/*
 * Fills the popup of the event and keeps it current while it is open. OnCreated picks the bar and
 * the chest template, which Show relies on. Show fills in the theme, the chests, the events and
 * the tables, starts the countdown and then subscribes to the controller. From there on new theme
 * data redraws the pictures, and new progress moves the bar or builds it again.
 */
#include "rummy/topicals/RummyTopicalsPopupV2.h"

#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/Log.h"
#include "common/services/LocalDataController.h"
#include "common/widgets/StaticPlacementProgressBar.h"
#include "foundation/DateUtils.h"
#include "rummy/lobby/rooms/OpenTableView.h"
#include "rummy/topicals/NewTopicalsController.h"
#include "rummy/topicals/RummyTopicalV2Chest.h"
#include "rummy/topicals/TopicalEventList.h"
#include "rummy/topicals/TopicalTables.h"

namespace rummy {

REGISTER_COMPONENT(RummyTopicalsPopupV2, m_backgroundImageObject, m_headerImageObject, m_slider,
                   m_sliderOfPoints, m_scoreText, m_headerItemImage, m_timerTextObject, m_howToGetContent,
                   m_tables, m_howTo, m_allDone)

namespace {

// The value is 1 once the lobby has introduced the event, and 2 once this popup has.
constexpr const char* introducedFlag = "Topical_FTUE_Shown";

}

// The chests have equal distances, unless the settings place them at their points.
void RummyTopicalsPopupV2::OnCreated()
{
    PopupBase::OnCreated();
    if (LocalDataController::Instance()->GetSettingAsBool("topical_static_progress_bar", true)) {
        m_progressBar = m_slider->Object()->Add<StaticPlacementProgressBar>();
        m_chest = Template::Find("topicals/Chest");
        return;
    }
    // The popup holds both sliders, so the one for equal distances makes way. The other methods
    // work through m_progressBar and needn't know which was chosen.
    m_slider->Object()->SetActive(false);
    m_sliderOfPoints->Object()->SetActive(true);
    m_progressBar = m_sliderOfPoints->Object()->Add<GenericProgressBar>();
    m_chest = Template::Find("topicals/ChestAtItsPoints");
}

void RummyTopicalsPopupV2::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    const auto topicals = NewTopicalsController::Instance();
    // Has to come before the steps below, which use the event without a test for null. A quest
    // that has begun meanwhile also closes the popup here.
    if (!topicals->IsActive()) { // It has ended while the popup waited for its turn.
        Log("The event has ended while its popup waited");
        return HideThis();
    }
    // The flag lives in the controller and outlasts a popup, so a value left from an earlier one
    // is dropped.
    topicals->isCurrentlyCollecting = false;
    InitializeTheme();
    InitializeProgressBar();
    // The list shows the events of the first group of tables, so there must be at least one group.
    m_howToGetContent->Show(topicals->CurrentlyActiveTopical()->defilteredData.front().topicalEvents);
    m_tables->Show();
    ShowWhatIsLeft();
    ShowFtue();
    // The end is announced first, while this popup is still open, and then the popup is asked to
    // hide.
    m_timer = DateUtils::CountDownTo(*this, topicals->CurrentlyActiveTopical()->plan.endDate,
                                     m_timerTextObject, "", [this] {
                                         NewTopicalsController::TellOfTheEnd();
                                         HideWhenInFront();
                                     });
    topicals->OnTopicalsDataReceived.Add(this, &RummyTopicalsPopupV2::InitializeTheme);
    topicals->OnTopicalProgressUpdated.Add(this, &RummyTopicalsPopupV2::UpdateProgress);
}

void RummyTopicalsPopupV2::InitializeTheme()
{
    const auto topicals = NewTopicalsController::Instance();
    // The pictures may not have come yet. The background then keeps the sprite it has, while the
    // header is hidden because nothing stands in for it. OnTopicalsDataReceived runs this method
    // again when they are there.
    if (const auto background = topicals->GetLoadedTopicalSprite("BG"))
        m_backgroundImageObject->SetSprite(background);
    const auto header = topicals->GetLoadedTopicalSprite("Header");
    m_headerImageObject->Object()->SetActive(bool(header));
    m_headerImageObject->SetSprite(header);
    m_headerItemImage->SetSprite(topicals->GetLargeIcon());
}

void RummyTopicalsPopupV2::InitializeProgressBar()
{
    const auto topical = NewTopicalsController::Instance()->CurrentlyActiveTopical();
    std::vector<ProgressBarCheckpoint> chests;
    for (const TopicalProgressBarCheckpoint& chest : topical->progressData.topicalProgressPoints)
        chests.push_back({.progressBarValue = chest.threshold,
                          .prefab = m_chest,
                          .state = chest.state,
                          .orderID = chest.orderId});
    // Kept so that UpdateProgress can tell a new set of chests from mere progress.
    m_highestThreshold = topical->progressData.HighestThreshold();
    m_progressBar->SetCheckpoints(std::move(chests));
    // The upper end is at least 1, so that the slider has a range even if the highest threshold is
    // 0.
    m_progressBar->InitSlider(
        float(std::max(1, m_highestThreshold)), float(topical->progressData.topicalPoints),
        float(LocalDataController::Instance()->GetDouble("topical_progressbar_fill_duration", 0.1)));
    constexpr size_t fitting = 5; // More are smaller, and leave no room beside the first one.
    const auto views = m_progressBar->Object()->GetAllBelow<RummyTopicalV2Chest>(true);
    // With 8 chests each is scaled to 5 / 8 = 0.625; with 5 or fewer the scale stays 1.
    for (const auto& view : views)
        view->Object()->SetLocalScale(float(fitting) / float(std::max(fitting, views.size())));
    // From the sixth chest on the score stands at 290 instead of 62, above the row.
    Need("Score")->SetAnchoredPosition({-590, views.size() > fitting ? 290.F : 62.F});
    m_scoreText->SetText(topical->GetCurrentProgressionText(false));
}

void RummyTopicalsPopupV2::ShowWhatIsLeft()
{
    const auto topicals = NewTopicalsController::Instance();
    const auto topical = topicals->CurrentlyActiveTopical();
    // Both parts can be hidden at once: if chests are left but no group of tables has a usable
    // filter, there is neither a way to earn points nor a reason to say that all is done.
    const bool bringsPoints = topicals->DoesAnyTableCount();
    m_howTo->SetActive(bringsPoints);
    m_tables->Object()->SetActive(bringsPoints);
    m_allDone->SetActive(topical && topical->progressData.IsFinished());
}

void RummyTopicalsPopupV2::UpdateProgress()
{
    ShowWhatIsLeft();
    const auto topical = NewTopicalsController::Instance()->CurrentlyActiveTopical();
    // If the highest threshold goes from 500 to 800, say, the bar and its chests are made anew.
    // Otherwise the slider and the text are enough, because the chests listen to the same event
    // and update themselves.
    if (topical->progressData.HighestThreshold() != m_highestThreshold)
        return InitializeProgressBar();
    m_progressBar->SetProgression(float(topical->progressData.topicalPoints));
    m_scoreText->SetText(topical->GetCurrentProgressionText(false));
}

void RummyTopicalsPopupV2::ShowFtue()
{
    const auto values = ServerPlayerStateController::Instance();
    const bool hasTables = !m_tables->Object()->GetAllBelow<OpenTableView>().empty();
    // Show has to fill the tables before this, or the search finds none. Without tables the value
    // stays 1, so the introduction gets another chance when the popup next opens.
    if (values->GetInt(introducedFlag, 0) != 1 || !hasTables) // It points at the tables.
        return;
    Template::Find("topicals/Introduction")->Make(Object());
    values->Set(introducedFlag, 2);
}

}
