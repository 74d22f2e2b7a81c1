// Texts that files and other programs read have a decimal point, whatever language the program speaks.
#pragma once

#pragma GCC visibility push(default)

// For as long as it stands, this thread prints and reads numbers so; all else keeps its language. Threads
// that the layer starts always do.
class PlainNumbers {
public:
    enum Span { call, thread };
    explicit PlainNumbers(Span span = call);
    PlainNumbers(const PlainNumbers&) = delete;
    ~PlainNumbers();

private:
    void *own = nullptr, *before = nullptr; // null where the numbers are plain already
};

#pragma GCC visibility pop
