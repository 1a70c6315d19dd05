/*
 * Plays the part of an ad network on the desktop, with the delays and failures of one. Load puts
 * an ad in store, Show takes it out, and Display lays it over the game and starts the countdown.
 * Close ends all of it and tells whether a reward is due. Results are raised as events from within
 * Later, except those that follow the click on the close button.
 */
#include "app/standIns/LocalAds.h"

#include "engine/device/Reports.h"
#include "engine/ui/Slider.h"

namespace app {

using namespace engine::aliases;
using engine::device::Report;

void LocalAds::SetUserId(const std::string& id)
{
    Report("ads", Json::Object({{"user", id}}));
}

void LocalAds::SetExtraParameter(const std::string& name, const std::string& value)
{
    Report("ads", Json::Object({{"property", name}, {"value", value}}));
}

void LocalAds::Initialise()
{
    Later(this, [this] {
        // Key and failure switch are read only when this runs, so changes made after the call
        // still count.
        m_isInitialised = m_hasKey && !IsFailing();
        Initialised.Raise(m_isInitialised, true);
    });
}

void LocalAds::Load(Kind kind, const std::string& unitId)
{
    const Ad ad{.kind = kind,
                .unitId = unitId,
                .network = "stand-in",
                .format = kind == Kind::Rewarded ? "REWARDED" : "INTER",
                .revenuePrecision = "exact"};
    Later(this, [this, ad] {
        if (IsFailing())
            return LoadFailed.Raise(ad, {"NoFill", "No ad is available"});
        // One ad is kept for each kind; a newer one replaces it.
        m_loaded.insert_or_assign(ad.kind, ad);
        Loaded.Raise(ad);
    });
}

void LocalAds::Show(Kind kind, const std::string& placement)
{
    if (!IsReady(kind))
        throw Error("no ad is ready");
    // The ad leaves the store even if showing it fails, so each Show needs a Load of its own.
    Ad ad = m_loaded.extract(kind).mapped();
    ad.placement = placement;
    // m_shown is asked again here, since two kinds can both pass IsReady before the first is
    // displayed.
    Later(this, [this, ad] {
        if (IsFailing() || m_shown)
            DisplayFailed.Raise(ad, {"DisplayFailed", "The ad could not be shown"});
        else
            Display(ad);
    });
}

void LocalAds::Display(const Ad& ad)
{
    // Set first, because CountDown reads the kind from it and the widgets from m_screen.
    m_shown = ad;
    const auto& screen = m_screen.emplace("platform/StandInAd");
    screen->Need<ui::Button>("Card/Close")->OnClick.Add(this, &LocalAds::Close);
    m_countdown = CountDown();
    Displayed.Raise(ad);
    RevenuePaid.Raise(ad);
}

Task<> LocalAds::CountDown()
{
    const auto& screen = *m_screen;
    const bool isRewarded = m_shown->kind == Kind::Rewarded;
    const auto status = screen->Need<ui::Label>("Card/Status");
    const auto button = screen->Need<ui::Button>("Card/Close");
    const auto caption = screen->Need<ui::Label>("Card/Close/Caption");
    const auto bar = screen->Need<ui::Slider>("Card/Progress");
    if (isRewarded)
        caption->SetText("Leave without the bonus");

    const double end = Clock::Now() + adSeconds;
    // Goes by the clock, not by frames. With 4.2 s left it shows 5, as it rounds up, and the bar
    // stands at 1 - 4.2 / 5 = 0.16.
    for (double left = adSeconds; left > 0; left = end - Clock::Now()) {
        status->SetText(Format(isRewarded ? "Your bonus in {0} s" : "Ends in {0} s", int(std::ceil(left))));
        bar->SetValue(float(1 - left / adSeconds));
        co_await NextFrame();
    }
    bar->SetValue(1);
    status->SetText("Thank you for waiting");
    button->SetStyle("primary");
    caption->SetText(isRewarded ? "Get the bonus" : "Close");
}

void LocalAds::Close()
{
    // Asked before Stop, as only a countdown that ran to its end earns the reward. It is stopped
    // before the screen goes, whose widgets it uses.
    const bool wasWatched = m_countdown->IsDone();
    m_countdown->Stop();
    m_screen.reset();
    // Emptied before the events, so that a listener of Hidden can already show the next ad.
    const Ad ad = *std::exchange(m_shown, std::nullopt);
    if (wasWatched && ad.kind == Kind::Rewarded)
        Rewarded.Raise({"video", 1});
    Hidden.Raise(ad);
}

}
