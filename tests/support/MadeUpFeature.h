/*
 * Builds a configurable lobby feature whose overrides answer from public fields, so a test changes
 * a field and the next query sees it. The constructor passes one description to Describe, with the
 * settings, flags and title derived from the name. Remaining time is stored as an end point on the
 * clock, not as a count.
 */
#pragma once

#include "cardGames/lobby/Feature.h"
#include "support/ViewFrom.h"

namespace cardGames {

// A number of seconds that runs out by the clock.
class SecondsLeft {
public:
    // Implicit, so that a test can assign a plain number, which fixes the end at that moment.
    SecondsLeft(int64_t seconds) : m_end(Clock::UnixSeconds() + seconds) {}
    // Turns negative once the end has passed.
    int64_t Now() const { return m_end - Clock::UnixSeconds(); }

private:
    int64_t m_end;
};

// A feature for tests of the places that all features share. Its button has the name and the picture given.
struct MadeUpFeature : Owner, Feature {
    MadeUpFeature(const std::string& name, int position, int minLevel, std::string sprite = "thing/cup",
                  TablePanel panel = {})
        : minLevel(minLevel), sprite(std::move(sprite))
    {
        // The name "Cup" gives the flag "Cup_FTUE_Shown" and the switch "isCupFTUEDisabled".
        Describe({.name = name,
                  .title = name,
                  .button = {.view = "lobby/footer/FeatureButton",
                             .position = position,
                             .settings = name,
                             .isInMiddle = name == "Collectibles"},
                  .introduction = {.view = "BingoLobbyFTUE",
                                   .shownFlag = name + "_FTUE_Shown",
                                   .offSwitch = "is" + name + "FTUEDisabled"},
                  .panel = std::move(panel)});
    }

    int minLevel;
    std::string sprite;
    bool isActive = true;
    // Run out from the start; assign a positive number to get a countdown.
    SecondsLeft secondsLeft = -1;
    bool isComingSoon = false;
    int prizes = 0;
    float progress = 0;
    int opened = 0;

    int MinLevel() const override { return minLevel; }
    bool IsRunning() const override { return isActive; }
    void OpenScreen() override { ++opened; }
    int64_t RemainingSeconds() const override { return secondsLeft.Now(); }
    bool IsComingSoon() const override { return isComingSoon; }
    int Badge() const override { return prizes; }
    Progress ButtonProgress() const override { return {.fill = progress}; }
    void DressButton(SceneObject& button) override
    {
        button.SetName(About().name);
        button.Need<ui::Image>("Thing")->SetSprite(ui::Theme::GetSprite(sprite));
        button.Need<ui::LabelBase>("Name")->SetText(About().title);
    }
};

}
