#pragma once

namespace cardGames {

// The part of a feature that lives for the whole run, while its controller exists only for players who have
// reached its level. It adds the feature to the extension points in OnCreated, and answers for it until there
// is a controller.
//
//     void BingoService::Open()
//     {
//         if (!m_controller) {
//             m_controller = std::make_unique<RummyBingoController>();
//             m_controller->onPlanChanged.Add(this, [this] { OnData.Raise(); });
//         }
//         m_controller->Initialize(); // asks the server for the plan
//     }
class FeatureService : public Component {
    COMPONENT(FeatureService)

public:
    // Buttons listen to this event, because the lobby builds them before there is a controller.
    Event<> OnData;
    static inline Event<> AnyData; // is raised with that of every feature

protected:
    void OnCreated() override; // overrides call it

    virtual int MinLevel() const = 0;
    // Runs after each sign-in and each match, from the level on. Both backends take requests.
    virtual void Open() = 0;
    // Another player signs in: drops the controller, and with it the data of the last player.
    virtual void Reset() = 0;

private:
    void OpenFromLevel();
};

}
