// What follows each wrong try in an interactive key sequence and at a hotspot.
#pragma once

#include "kest/lessons/model/fields.h"

struct Attempt {
    enum Action { showsText = 1, highlights = 2, jumps = 4 }; // lesson files hold the numbers
    static constexpr int32_t widest = 100;

    int32_t type = 0; // its actions
    COLORREF color = 0;
    int32_t width = 1; // of the highlight's line, which is never drawn wider than the widest
    std::optional<YLPE_Event> jump;
    std::string text;
};

struct YLPE_Attempts {
    static constexpr size_t most = 5;

    std::vector<Attempt> attempts; // in the order of the tries
};

void ListFields(LessonFields& fields, YLPE_Attempts& table);

// "LPE_InsertAttemptsDlg"; only its OK changes the table. The owner is the event whose record holds that.
bool EditAttempts(YLPE_Attempts& table, const YLPE_Event& owner, HWND parent);

inline void YLPE_AttemptsFree(YLPE_Attempts& table) { table = {}; }
inline void YLPE_AttemptsCopy(YLPE_Attempts& destination, const YLPE_Attempts& source)
{
    destination = source;
}
