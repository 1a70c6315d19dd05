#pragma once

#include "engine/ui/InputField.h"
#include "qa/admin/QAAdminPanelController.h"

#include <optional>

namespace qa {

// A page of the admin panel. A button that changes the account closes the panel first, because the player
// then signs in again. An input that is no number changes nothing.
class AdminPage : public Component {
public:
    // Whether there is something to change. Features may be closed, or above the player's level.
    virtual bool CanWork() const { return true; }

protected:
    using Input = Ref<ui::InputField>;
    using Admin = QAAdminPanelController;

    static Ref<Admin> CloseForAdmin();
    static std::optional<int> NumberIn(const Input& input);
    static void Change(const Input& input, void (Admin::*change)(int value));
    static void ClearFlags(std::initializer_list<const char*> flags); // that the server keeps for the player
};

}
