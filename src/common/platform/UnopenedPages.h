#pragma once

namespace common {

// Every page and e-mail that the game opens goes through the machine. If no program there has opened it, this
// shows the player its address.
class UnopenedPages final : public Component {
    COMPONENT(UnopenedPages)

protected:
    void OnCreated() override;

private:
    void Show(const std::string& address);
};

}
