#pragma once

#include "common/popups/PopupBase.h"
#include "common/widgets/GenericProgressBar.h"

namespace rummy {

class TopicalEventList;
class TopicalTables;

// The popup of the topical event: the chests along the bar of points, what brings points, and tables where
// it does.
class RummyTopicalsPopupV2 final : public PopupBase {
    COMPONENT(RummyTopicalsPopupV2)

public:
    static constexpr bool hasLargeAssets = true;

    void Show(PopupManager* manager) override;

protected:
    void OnCreated() override;

private:
    void InitializeProgressBar();
    void InitializeTheme();
    void ShowFtue();
    void UpdateProgress();
    void ShowWhatIsLeft();

    TemplatePointer m_chest;
    int m_highestThreshold = 0;            // a higher one belongs to a new bar
    Ref<GenericProgressBar> m_progressBar; // drives the slider
    Routine m_timer;

    Ref<ui::Image> m_backgroundImageObject;
    Ref<ui::Image> m_headerImageObject; // decorates the title
    Ref<ui::Slider> m_slider;
    Ref<ui::Slider> m_sliderOfPoints; // replaces it if the chests stand at their points
    Ref<ui::LabelBase> m_scoreText;
    Ref<ui::Image> m_headerItemImage;
    Ref<ui::LabelBase> m_timerTextObject;
    Ref<TopicalEventList> m_howToGetContent;
    Ref<TopicalTables> m_tables;
    Ref<SceneObject> m_howTo;
    Ref<SceneObject> m_allDone; // takes their place after the last chest
};

}
