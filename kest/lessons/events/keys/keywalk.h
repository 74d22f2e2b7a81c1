// A place in a key sequence that is being played. It allocates nothing, and a copy may look ahead.
#pragma once

#include "kest/lessons/events/keys/keysequence.h"

class KeyWalk {
public:
    using Keystrokes = std::span<const YLPE_Keystroke>;

    explicit KeyWalk(Keystrokes sequence = {}) { rests[0] = sequence; }

    // A keystroke or a branch point; null behind the last one.
    const YLPE_Keystroke* Current()
    {
        while (depth > 0 && rests[depth].empty())
            depth--;
        return rests[depth].empty() ? nullptr : &rests[depth].front();
    }

    void Pass() { rests[depth] = rests[depth].subspan(1); }

    // A branch of the current branch point; the walk goes on behind that point when the branch ends.
    void Enter(const YLPE_Keystroke& branch)
    {
        Pass();
        rests.at(++depth) = branch.children;
    }

    // Goes on to the first keystroke that is wanted, through the first branch of each branch point.
    const YLPE_Keystroke* Seek(bool (*isWanted)(const YLPE_Keystroke&))
    {
        while (const YLPE_Keystroke* key = Current()) {
            if (key->type == YLPE_Keystroke::keystroke && isWanted(*key))
                return key;
            if (key->children.empty())
                Pass();
            else
                Enter(key->children.front());
        }
        return nullptr;
    }

private:
    std::array<Keystrokes, YLPE_KeySequence::deepest + 1> rests; // of the lists, from the outermost
    size_t depth = 0;
};
