#pragma once

#include "engine/scene/PerRun.h"

namespace foundation {

// Exists while the answer to a request is handed out, and tells those who credit goods what it is worth.
class PresentAnswer {
public:
    PresentAnswer(bool isTold, bool isUnseen)
        : m_wasTold(std::exchange(*told, isTold)), m_wasUnseen(std::exchange(*unseen, isUnseen))
    {
    }
    ~PresentAnswer()
    {
        *told = m_wasTold;
        *unseen = m_wasUnseen;
    }
    PresentAnswer(const PresentAnswer&) = delete;

    // A login since the request has told what it has brought.
    static bool IsTold() { return *told; }
    // The player has left the popup that waited for it.
    static bool IsUnseen() { return *unseen; }

private:
    static inline engine::PerRun<bool> told;
    static inline engine::PerRun<bool> unseen;

    bool m_wasTold;
    bool m_wasUnseen;
};

}
