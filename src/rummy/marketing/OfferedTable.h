// Fills downloaded content that offers tables: promotional rooms and open-table popups. Missing nodes are
// skipped. Where the whole content is searched, the n-th node of a name belongs to the n-th table.
#pragma once

#include "common/marketing/IMSInteractionZone.h"
#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

using OfferedTables = std::vector<std::shared_ptr<RummySitAndGoMatch>>;

// Fills "Item_n" and "Button_n" with the tables of a zone, their logos, vouchers and marks. `play` gets the
// button of a table and the number of its entry in the zone.
using WirePlayButton = std::function<void(const Ref<SceneObject>& button, int entry)>;
void FillOfferedTables(const Ref<SceneObject>& root, const IMSInteractionZone& zone, float version,
                       bool isForQuest, const WirePlayButton& play);

// Keeps a badge in each "VoucherPlaceholderSmall", or else "VoucherPlaceholder", whose table a voucher pays.
class OfferedVouchers final : public Component {
    COMPONENT(OfferedVouchers)

public:
    static void Attach(const Ref<SceneObject>& content, OfferedTables tables);

private:
    void UpdateVouchers();

    OfferedTables m_tables;
    std::vector<Ref<SceneObject>> m_places;
    TemplatePointer m_badge;
    std::vector<Ref<SceneObject>> m_badges;
};

}
