#include "rummy/table/TableGraphicsManager.h"

#include "rummy/table/TableGraphicsLoader.h"

namespace rummy {

REGISTER_COMPONENT(TableGraphicsManager)

void TableGraphicsManager::Describe(Members<TableGraphicsManager>&) {}

void TableGraphicsManager::UpdateTableGraphics()
{
    const auto loader = TableGraphicsLoader::Instance();
    if (loader && loader->Loaded_table)
        tableRoomGraphic->SetSprite(loader->Loaded_table);
}

void TableGraphicsManager::FadeTableIcon(float alpha, float time)
{
    m_iconFade.Stop();
    m_iconFade = motion::Fade(tableIconGraphic, alpha, std::max(time, 0.F));
}

}
