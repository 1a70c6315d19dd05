#pragma once

namespace engine::ui {
class Slider;
}
namespace rummy {
struct LoginResponseParsed;
}

namespace kits {

// The least host of the slot machines: it signs the player in, offers both machines, and keeps the balance.
class SlotKitHost final : public Component {
    COMPONENT(SlotKitHost)

public:
    void SignIn();
    void Open(int game);

protected:
    void OnFirstFrame() override;

private:
    void OnSignedIn(const rummy::LoginResponseParsed& login);
    void ShowProgress(float part);
    void OnLoaded(bool isOpen);
    void OnSpinAccepted(int64_t price);
    void OnBalanceKnown(int64_t balance);
    void OnTooFewCoins(int64_t bet, int64_t balance);
    void OnSessionOver();
    void ShowStatus(std::string_view name);

    Ref<SceneObject> m_machines; // the buttons, while the player is signed in
    Ref<SceneObject> m_retry;
    Ref<SceneObject> m_status; // Each child is a text.
    Ref<ui::Slider> m_progress;
};

}
