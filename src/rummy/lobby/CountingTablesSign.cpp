/*
 * Keeps a sign in step with the table marks while it is enabled. It updates at once when enabled,
 * because changes made while it was disabled didn't reach it.
 */
#include "rummy/lobby/CountingTablesSign.h"

#include "cardGames/lobby/TableMarks.h"
#include "rummy/lobby/CountingTables.h"

namespace rummy {

REGISTER_COMPONENT(CountingTablesSign, feature, m_sign, m_text)

void CountingTablesSign::OnEnabled()
{
    TableMarks::Changed.Add(this, &CountingTablesSign::Update);
    Update();
}

void CountingTablesSign::OnDisabled()
{
    TableMarks::Changed.Remove(this, &CountingTablesSign::Update);
}

void CountingTablesSign::Update()
{
    const std::string text = CountingTables::Of(feature).Text();
    m_sign->SetActive(!text.empty());
    m_text->SetText(text);
}

}
