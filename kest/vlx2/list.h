// The library's doubly linked list. A position is a node, null for none; what a value points to isn't owned.
#pragma once

template <typename T> class VLXListNode {
public:
    VLXListNode* GetNext() const { return next; }
    VLXListNode* GetPrev() const { return prev; }
    void SetNext(VLXListNode* node) { next = node; }
    void SetPrev(VLXListNode* node) { prev = node; }
    T GetData() const { return value; }
    void SetData(const T& given) { value = given; }
    T* Item() { return &value; }
    void Reset() { next = prev = nullptr; }

private:
    T value {};
    VLXListNode *next = nullptr, *prev = nullptr;
};

template <typename T> class VLXList {
public:
    using Position = VLXListNode<T>*;

    VLXList() = default;
    VLXList(const VLXList& other) { *this = other; }
    ~VLXList() { RemoveAll(); }
    VLXList& operator=(const VLXList& other)
    {
        if (this == &other)
            return *this;
        RemoveAll();
        for (const T& value : other)
            AddTail(value);
        return *this;
    }

    int GetCount() const { return count; }
    bool IsEmpty() const { return count == 0; }
    Position GetHeadPosition() const { return head; }
    Position GetTailPosition() const { return tail; }

    // Where there is no node, these give a value of zeros.
    T GetAt(Position position) const { return position ? position->GetData() : T {}; }
    T GetHead() const { return GetAt(head); }
    T GetTail() const { return GetAt(tail); }
    T GetAtIndex(int index) const { return GetAt(FindIndex(index)); }
    T GetAfter(const T& value) const { return GetAt(After(Find(value))); }
    T GetBefore(const T& value) const { return GetAt(Before(Find(value))); }

    T& GetAtRef(Position position) { return *position->Item(); }
    void SetAt(Position position, const T& value) { position->SetData(value); }

    // The value at the position, which moves on.
    T GetNext(Position& position) const { return Step(position, After(position)); }
    T GetPrev(Position& position) const { return Step(position, Before(position)); }

    Position Find(const T& value, Position start = nullptr) const
    {
        Position node = start ? start : head;
        while (node && !(*node->Item() == value))
            node = node->GetNext();
        return node;
    }

    Position FindIndex(int index) const
    {
        Position node = head;
        for (; node && index > 0; index--)
            node = node->GetNext();
        return node;
    }

    Position AddHead(const T& value) { return Insert(nullptr, value, head); }
    Position AddTail(const T& value) { return Insert(tail, value, nullptr); }
    Position InsertBefore(Position at, const T& value) { return Insert(Before(at), value, at); }
    Position InsertAfter(Position at, const T& value) { return Insert(at, value, After(at)); }

    void RemoveAt(Position position)
    {
        if (!position)
            return;
        Join(Before(position), After(position));
        delete position;
        count--;
    }

    // These give the value that stands at that end afterwards.
    T RemoveHead()
    {
        RemoveAt(head);
        return GetHead();
    }

    T RemoveTail()
    {
        RemoveAt(tail);
        return GetTail();
    }

    void RemoveAll()
    {
        for (Position node = head, next; node; node = next) {
            next = node->GetNext();
            delete node;
        }
        Reset();
    }

    void Reset() // frees nothing
    {
        head = tail = nullptr;
        count = 0;
    }

    // The nodes move, and keep their values.
    void SwapWithNext(Position position)
    {
        const Position next = After(position);
        if (!next)
            return;
        const Position behindBoth = next->GetNext();
        Join(position->GetPrev(), next);
        Join(next, position);
        Join(position, behindBoth);
    }

    void SwapWithPrev(Position position) { SwapWithNext(Before(position)); }

    template <typename Value> struct Iterator {
        Position node;
        Value& operator*() const { return *node->Item(); }
        void operator++() { node = node->GetNext(); }
        bool operator==(const Iterator&) const = default;
    };
    Iterator<T> begin() { return { head }; }
    Iterator<T> end() { return { nullptr }; }
    Iterator<const T> begin() const { return { head }; }
    Iterator<const T> end() const { return { nullptr }; }

private:
    static Position After(Position node) { return node ? node->GetNext() : nullptr; }
    static Position Before(Position node) { return node ? node->GetPrev() : nullptr; }

    T Step(Position& position, Position to) const
    {
        const T value = GetAt(position);
        position = to;
        return value;
    }

    // Null stands for that end of the list.
    void Join(Position first, Position second)
    {
        if (first)
            first->SetNext(second);
        else
            head = second;
        if (second)
            second->SetPrev(first);
        else
            tail = first;
    }

    Position Insert(Position before, const T& value, Position after)
    {
        const Position node = new VLXListNode<T>;
        node->SetData(value);
        Join(before, node);
        Join(node, after);
        count++;
        return node;
    }

    Position head = nullptr, tail = nullptr;
    int count = 0;
};
