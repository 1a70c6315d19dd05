#pragma once

#include "engine/motion/Clip.h"
#include "engine/scene/Members.h"

// Checks a call that the game's flow waits for, and returns the problem. The result is empty if a shipped
// clip of the view makes the call in a state that ends: the named one, or one that follows automatically.
inline std::string ClipCallProblem(std::string_view view, std::string_view state, std::string_view operation)
{
    using engine::motion::Clip;
    const std::string call = std::string(view) + "." + std::string(operation);
    const engine::ClassInfo* type = engine::ClassInfo::Find(view);
    if (!type || !type->FindOperation(operation))
        return "no operation " + call;

    std::string problem = "no clip for " + std::string(view) + " has a state \"" + std::string(state) + "\"";
    for (const std::string& name : Clip::AllNames()) {
        const auto clip = Clip::Find(name);
        for (const auto& states : clip->layers) {
            auto current = std::ranges::find(states, state, &Clip::State::name);
            if (clip->forClass != view || current == states.end())
                continue;
            problem = name + ": \"" + std::string(state) + "\" does not call " + call;
            for (size_t passed = 0; passed < states.size(); ++passed) {
                if (std::ranges::find(current->calls, operation, &Clip::Call::operation) !=
                    current->calls.end())
                    return current->loops && current->exits.empty()
                               ? name + ": \"" + current->name + "\" never ends"
                               : "";
                const auto next = std::ranges::find_if(
                    current->exits, [](const Clip::Exit& exit) { return exit.conditions.empty(); });
                if (next == current->exits.end())
                    break;
                current = states.begin() + ptrdiff_t(next->state);
            }
        }
    }
    return problem;
}
