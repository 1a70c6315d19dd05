#pragma once

namespace engine::ui {
class Canvas;
class SortingGroup;
}

namespace cardGames {

// Keeps a panel of the table in sight and in use while the results of the match cover the table. Popups still
// lie above it.
class AboveResults final : public Component {
    COMPONENT(AboveResults)

protected:
    void OnCreated() override;

private:
    void Lift(bool isLifted);

    // These exist from the first lift on. The group keeps the orders of the panel's own layers.
    Ref<ui::Canvas> m_canvas;
    Ref<ui::SortingGroup> m_group;
};

}
