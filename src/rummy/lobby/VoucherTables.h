#pragma once

namespace rummy {

// On a button that leads to the tables that the player's vouchers pay. It is hidden away from the lobby, and
// without such tables.
class VoucherTables final : public Component {
    COMPONENT(VoucherTables)

public:
    void Show(); // and closes the popup

protected:
    void OnCreated() override;
};

}
