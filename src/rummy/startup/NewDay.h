#pragma once

namespace rummy {

// Renews what the player gets once a day, when the date changes in a lobby that stays open: the bonuses, the
// free videos and the gifts of marketing. Otherwise the login brings them.
class NewDay final : public Component {
    COMPONENT(NewDay)

protected:
    void OnCreated() override;

private:
    Routine Watch();
    void RenewOffers();
    void RenewBonuses();

    DateTime m_day; // to which the present bonuses belong
    Routine m_watch;
};

}
