#pragma once

#include "engine/ui/Input.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace app {

// What a player does, line by line, for pictures without a display: docs/scripts.md.
class Script {
public:
    // An Error tells of a line that can't be read.
    explicit Script(std::string_view text);

    using Save = std::function<void(const std::string& file)>;
    // Does all that is due at this time of the game.
    void Act(double now, engine::ui::Input& input, const Save& save);
    bool IsOver() const { return m_next == m_lines.size(); }
    bool IsWaiting() const { return m_isWaiting; } // until something is shown

private:
    struct Line {
        double time;
        std::string verb;
        std::vector<std::string> words;
        int number;
    };

    bool HasCome(const std::string& path, double waited);

    std::vector<Line> m_lines;
    size_t m_next = 0;
    double m_waited = 0; // in all
    bool m_isWaiting = false;
};

}
