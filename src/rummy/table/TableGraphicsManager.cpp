/*
 * Puts the loaded cloth and the game's title on the table and fades its emblem, taking the cloth
 * from TableGraphicsLoader and the match from the model.
 */
#include "rummy/table/TableGraphicsManager.h"

#include "rummy/models/RummyModelManager.h"
#include "rummy/models/TableTexts.h"
#include "rummy/table/TableGraphicsLoader.h"

namespace rummy {

REGISTER_COMPONENT(TableGraphicsManager, m_sign)

void TableGraphicsManager::UpdateTableGraphics()
{
    const auto loader = TableGraphicsLoader::Instance();
    // Without a loaded cloth the graphic keeps the sprite it already has.
    if (loader && loader->loadedTable)
        m_tableRoomGraphic->SetSprite(loader->loadedTable);

    const auto match = RummyModelManager::Instance()->ActiveRummyMatch();
    if (!m_sign || !match)
        return;
    m_sign->Object()->SetActive(
        TableGraphicsLoader::GetTableHasSign(match->subVariant, match->variant, match->IsStarsMatch()));
    m_sign->SetText(GameTitle(*match));
}

void TableGraphicsManager::FadeTableIcon(float alpha, float time)
{
    // The running fade is stopped first, so that two fades do not pull at the same alpha.
    m_iconFade.Stop();
    m_iconFade = motion::Fade(m_tableIconGraphic, alpha, std::max(time, 0.F));
}

}
