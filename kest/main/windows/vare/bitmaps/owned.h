// An optional part of a record, which is copied with the record.
#pragma once

#include <memory>

template <typename Part> class Owned : public std::unique_ptr<Part> {
public:
    Owned() = default;
    Owned(Owned&&) = default;
    Owned(const Owned& other)
        : std::unique_ptr<Part>(other ? new Part(*other) : nullptr)
    {
    }
    Owned& operator=(Owned other)
    {
        this->swap(other);
        return *this;
    }

    // Unless it is there already.
    Part& Make()
    {
        if (!*this)
            this->reset(new Part);
        return **this;
    }
};
