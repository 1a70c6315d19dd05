/*
 * Shows the end of the game's log on a panel that Toggle opens and closes. While the panel is
 * open, Follow rereads the log every half second and replaces the whole text.
 */
#include "common/services/LogConsole.h"

#include "common/services/LoggerController.h"
#include "engine/data/Collections.h"
#include "engine/data/Text.h"
#include "engine/scene/Members.h"
#include "engine/text/Utf16.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(LogConsole, m_panel, m_lines, Toggle)

namespace {

constexpr size_t linesShown = 24;
constexpr size_t longestLine = 110;
constexpr double secondsBetweenLooks = 0.5;

std::string NewestLines()
{
    std::vector<std::string> lines =
        engine::data::SplitList(LoggerController::Instance()->GetListLog(), '\n');
    // Of 30 lines the first 6 go. The minimum keeps a log of fewer than 24 lines whole.
    lines.erase(lines.begin(), lines.end() - ptrdiff_t(std::min(linesShown, lines.size())));
    for (std::string& line : lines)
        line = std::string(engine::text::CutToUtf16(line, longestLine));
    return engine::data::Join(lines, "\n");
}

}

void LogConsole::Toggle()
{
    // Follow has no end of its own, so the old one is stopped before another can start.
    m_following.Stop();
    m_panel->SetActive(!m_panel->IsActive());
    if (m_panel->IsActive())
        m_following = Follow();
}

Routine LogConsole::Follow()
{
    while (true) {
        m_lines->SetText(NewestLines());
        co_await RealSeconds(secondsBetweenLooks);
    }
}

}
