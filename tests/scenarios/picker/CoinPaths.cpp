/*
 * Describes three trips through the picker, each as a server step, the clicks that lead to it and
 * the account it needs. All three share one prepared record and differ in its two state letters,
 * which must fit the button that is clicked.
 */
#include "scenarios/faults/CoinPath.h"

namespace {

// One box is broken already, so that no guide explains the first ones.
auto PreparePicker(const char* state, const char* grandPrize = "I")
{
    // The lambda copies the pointers, not the text, and reads them when it is run, so pass string
    // literals, which outlive this call.
    return [=](server::LocalServer& server) {
        server.Grant(app::Driver::playerId, server::Json::Parse(R"([{"gTe": "PR", "quy": 5}])"));
        server.Change(app::Driver::playerId, [=](server::Player& account) {
            server::Json& record = account.records["picker"];
            record =
                server::Json::Parse(R"({"tier": 2, "items": 0, "gems": [0, 0, 0, 0, 0], "boxes": [0, 1, 2],
                "contents": [{"gTe": "C", "quy": 1500}, {"gTe": "BF", "id": 35, "quy": 1}]})");
            // With ("C") the record gets state C and grand I; with ("A", "C") it gets state A and
            // grand C.
            record.Set("state", state).Set("grand", grandPrize);
        });
    };
}

const RegisteredCoinPath pickerBox({.name = "PickerBox",
                                    .step = "/services/picker/openBox",
                                    .act = Clicks({"Footer/Picker", "Box1"}),
                                    .prepare = PreparePicker("I"),
                                    .features = {"picker"}});
const RegisteredCoinPath pickerPrize({.name = "PickerPrize",
                                      .step = "/services/picker/collectPrize",
                                      .act = Clicks({"Footer/Picker", "TierCollection/CollectButton"}),
                                      .prepare = PreparePicker("C"),
                                      .features = {"picker"}});
// Same step as above, so only the swapped letters and the other button set this path apart.
const RegisteredCoinPath pickerGrandPrize({.name = "PickerGrandPrize",
                                           .step = "/services/picker/collectPrize",
                                           .act = Clicks({"Footer/Picker", "PlanPrize/CollectButton"}),
                                           .prepare = PreparePicker("A", "C"),
                                           .features = {"picker"}});

}
