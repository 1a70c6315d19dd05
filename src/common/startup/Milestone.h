#pragma once

namespace common {

// The steps of a start, in order. The funnel's backend knows them by these numbers.
enum class Milestone {
    LoaderStarted = 1,
    SplashConfigAnswered,
    SplashImageAnswered,
    LobbyCreated,
    LobbyStarted = 5,
    WelcomeShown,
    DeviceIdRequested,
    DeviceIdReady,
    SettingsLoaded,
    AvatarsReady = 10,
    SocialNetworkReady,
    LoginContinued,
    LoginSent,
    LoginAnswered,
    PlayerStored = 15,
    ContestsInformed,
    LoginCompleted,
    LoginSucceeded,
    SetupStarted,
    DeckLoaded = 20,
    SoundsAdjusted,
    SocialDataRequested,
    ConsentResolved,
    AdsStarted,
    AttributionStarted = 25,
    TrackingPermissionHandled,
    LobbyFilling,
    LobbyFilled,
    InviteHandled,
    WelcomeHiding = 30,
    WelcomeHidden,
    LobbyEntered,
    LoginEventRaised,
    FirstTimeMode,
    TutorialDue = 35,
    TutorialStarted
};

// Reports the milestone to the funnel, if there is a LoaderTrackerController.
void Reach(Milestone milestone);

}
