#pragma once

#include "engine/core/Enum.h"
#include "engine/data/Numbers.h"
#include "foundation/TestTools.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace features::framework {

// Reads numbers such as "5, 17, 42". If one of them can't be read, there are none at all.
std::vector<int> ReadNumbers(std::string_view text);

// What a tester has to enter for an operation: a text, a number, or one of the options.
struct CheatParameter {
    std::string name;
    std::vector<std::string> options; // empty unless it is an enumeration
};

// An operation that testers can run. Its parameters are whole numbers, texts and named enumerations.
struct CheatMethod {
    template <class Tester, class... Values>
    CheatMethod(std::string name, void (Tester::*operation)(Values...),
                std::vector<std::string> parameterNames = {})
        : name(std::move(name))
    {
        parameterNames.resize(sizeof...(Values));
        size_t i = 0;
        (parameters.push_back({std::move(parameterNames[i++]), OptionsOf<std::decay_t<Values>>()}), ...);
        isAvailable = [] { return bool(Tester::Instance()); };
        call = [operation](const std::vector<std::string>& texts) {
            const auto tester = TestTools::AreAvailable() ? Tester::Instance() : nullptr;
            size_t at = 0;
            // The braces read the texts in their order.
            const std::tuple<std::optional<std::decay_t<Values>>...> values{
                Read<std::decay_t<Values>>(texts.at(at++))...};
            std::apply(
                [&](const auto&... value) {
                    if (tester && (value && ...))
                        (*tester.*operation)(*value...);
                },
                values);
        };
    }

    std::string name;
    std::vector<CheatParameter> parameters;
    std::function<bool()> isAvailable; // there is a tester
    // Takes a text for each parameter. Does nothing if one of them cannot be read, and for players who are no
    // testers.
    std::function<void(const std::vector<std::string>&)> call;

private:
    template <class Value>
    static std::vector<std::string> OptionsOf()
    {
        std::vector<std::string> options;
        if constexpr (std::is_enum_v<Value>)
            for (const auto& entry : NamesOf(Value{}).Entries())
                options.emplace_back(entry.name);
        return options;
    }
    template <class Value>
    static std::optional<Value> Read(const std::string& text)
    {
        if constexpr (std::is_enum_v<Value>)
            return engine::FromName<Value>(text);
        else if constexpr (std::is_same_v<Value, std::string>)
            return text;
        else
            return engine::data::ParseNumber<Value>(text);
    }
};

// Offers the operations of a feature's tester class to the testers' panel. The tester has a static
// Instance().
//
//     const CheatClass cheats("Bingo", {{"OpenPopup", &BingoTester::OpenPopup},
//                                       {"DrawBalls", &BingoTester::DrawBalls, {"numbers"}}});
class CheatClass {
public:
    CheatClass(std::string folderName, std::vector<CheatMethod> methods);
    CheatClass(const CheatClass&) = delete;

    bool IsAvailable() const { return methods.front().isAvailable(); } // the feature is running

    const std::string folderName;
    const std::vector<CheatMethod> methods;

    static const std::vector<const CheatClass*>& All();
};

}
