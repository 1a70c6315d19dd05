#pragma once

namespace rummy {

// The tables that marketing offers for the topical event, one for each OpenTableView below the object.
class TopicalTables final : public Component {
    COMPONENT(TopicalTables)

public:
    void Show();
};

}
