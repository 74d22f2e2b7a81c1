// Texts that files and other programs read have a decimal point, whatever language the program speaks.
#pragma once

#pragma GCC visibility push(default)

// For as long as it stands, this thread prints and reads numbers so. Threads that the layer starts always do.
class PlainNumbers {
public:
    PlainNumbers();
    PlainNumbers(const PlainNumbers&) = delete;
    ~PlainNumbers();

private:
    void* const before;
};

#pragma GCC visibility pop
