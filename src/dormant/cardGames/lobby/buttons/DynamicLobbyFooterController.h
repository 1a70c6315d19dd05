#pragma once

#include "cardGames/lobby/MetaType.h"

namespace cardGames {

class BasicLobbyButtonDataBuilder;
class GenericLobbyButtonView;

// A footer with a fixed number of generic buttons. Each shows the first of its candidate features whose
// builder has something to show. The builders are components of the footer's own object.
class DynamicLobbyFooterController final : public Component,
                                           public SingleInstance<DynamicLobbyFooterController> {
    COMPONENT(DynamicLobbyFooterController)

public:
    // A slot for which no candidate has a record keeps what it shows.
    void SetButtonsByPriorityAndAvailability();
    void UpdateButtonByMetaType(MetaType metaType);
    int GetButtonIndexByMeta(MetaType type) const; // Returns -1 when the feature is no slot's candidate.
    Ref<BasicLobbyButtonDataBuilder> GetDataBuilder(MetaType type) const;

protected:
    void OnFirstFrame() override;

private:
    struct Slot {
        static const engine::MemberLists& Members();

        Ref<GenericLobbyButtonView> button;
        std::vector<MetaType> listOfMetas; // The highest priority first.
    };

    void Fill(const Slot& slot) const;

    std::vector<Slot> m_slots;
};

}
