#pragma once

#include "cardGames/lobby/MetaType.h"

namespace rummy {

// A sign in a feature's popup that says from where on tables count. It is hidden if none does. Popups use the
// template lobby/marks/CountingTables:
//
//     <use template="lobby/marks/CountingTables"><CountingTablesSign feature="Race"/></use>
class CountingTablesSign final : public Component {
    COMPONENT(CountingTablesSign)

public:
    MetaType feature;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Update();

    Ref<SceneObject> m_sign;
    Ref<ui::LabelBase> m_text;
};

}
