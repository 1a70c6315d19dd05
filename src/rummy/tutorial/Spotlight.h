#pragma once

namespace rummy {

// The things on the table that a tutorial points at.
enum class Spot { None, Stock, Pile, Sort, PassKnock, Deadwood };
ENUM_NAMES(Spot, None, Stock, Pile, Sort, PassKnock, Deadwood)

// Returns null if the table has no such thing, or there is no table.
Ref<SceneObject> ObjectAt(Spot spot);

// Dims the table except around some spots. It is drawn below the player's hand, which therefore stays bright,
// and it always leaves the deadwood count clear.
class Spotlight final : public Component {
    COMPONENT(Spotlight)

public:
    void Focus(std::vector<Spot> spots); // they share one opening

protected:
    void OnLateFrame() override;

private:
    std::vector<Spot> m_spots;
    Ref<SceneObject> m_opening;
    Ref<SceneObject> m_deadwoodOpening;
};

}
