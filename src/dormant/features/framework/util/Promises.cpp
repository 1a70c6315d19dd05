#include "dormant/features/framework/util/Promises.h"

namespace features::framework {

Promise<> Promises::LooseSequence(const std::vector<std::function<Promise<>()>>& steps)
{
    const Promise<> all;
    Promise<> previous;
    previous.Resolve();
    for (size_t i = 0; i < steps.size(); ++i) {
        const auto report = [all, i, count = float(steps.size())](float done) {
            all.ReportProgress((float(i) + done) / count);
        };
        previous = previous.ContinueWith(nullptr, [report, step = steps[i]](const auto&) {
            report(0);
            const Promise<> running = step();
            running.OnProgress().Add(nullptr, report);
            return running;
        });
    }
    previous.ToCallback(nullptr, [all](const auto&) { all.Resolve(); });
    return all;
}

}
