// A doubly linked list of values with stable positions and a cursor of its own.
#pragma once

#include <cassert>
#include <cstdint>

template <typename T> class TemplateLinkedListNode {
public:
    TemplateLinkedListNode* GetNext() const { return next; }
    void SetNext(TemplateLinkedListNode* node) { next = node; }
    TemplateLinkedListNode* GetPrev() const { return prev; }
    void SetPrev(TemplateLinkedListNode* node) { prev = node; }
    T* GetData(T* copy) const
    {
        *copy = data;
        return copy;
    }
    void SetData(const T& value) { data = value; }
    T* Item() { return &data; }

private:
    T data {};
    TemplateLinkedListNode* next = nullptr;
    TemplateLinkedListNode* prev = nullptr;
};

template <typename T> class TemplateLinkedList {
public:
    using Node = TemplateLinkedListNode<T>;

    TemplateLinkedList() = default;
    TemplateLinkedList(const TemplateLinkedList&) = delete;
    TemplateLinkedList& operator=(const TemplateLinkedList&) = delete;
    ~TemplateLinkedList() { Clear(); }

    Node* AddTail(const T& value) { return Insert(tail, value); }
    Node* InsertAfter(Node* position, const T& value) { return Insert(position, value); }

    // May be called during a walk with GetNext, also for the node that the walk has just met.
    void Remove(Node* node)
    {
        assert(node);
        Node *before = node->GetPrev(), *after = node->GetNext();
        before ? before->SetNext(after) : void(head = after);
        after ? after->SetPrev(before) : void(tail = before);
        if (cursor == node)
            cursor = after;
        delete node;
        count--;
    }

    void Clear()
    {
        while (head)
            Remove(head);
    }

    T* GetFirst(Node** found = nullptr)
    {
        cursor = head;
        return GetNext(found);
    }

    T* GetNext(Node** found = nullptr)
    {
        if (!cursor)
            return nullptr;
        Node* node = cursor;
        cursor = node->GetNext();
        if (found)
            *found = node;
        return node->Item();
    }

    T GetTail() const
    {
        assert(tail);
        return *tail->Item();
    }
    T* GetTailItem() const { return tail ? tail->Item() : nullptr; }
    Node* GetTailNode() const { return tail; }
    T GetAt(Node* node) const { return *node->Item(); }
    T* GetItem(Node* node) const { return node->Item(); }
    int32_t GetCount() const { return count; }

    template <typename Argument> Node* FindIf(Argument argument, bool (*matches)(Argument, const T&)) const
    {
        Node* node = head;
        while (node && !matches(argument, *node->Item()))
            node = node->GetNext();
        return node;
    }

private:
    Node* Insert(Node* before, const T& value)
    {
        Node* node = new Node;
        Node* after = before ? before->GetNext() : nullptr;
        node->SetData(value);
        node->SetPrev(before);
        node->SetNext(after);
        before ? before->SetNext(node) : void(head = node);
        after ? after->SetPrev(node) : void(tail = node);
        count++;
        return node;
    }

    Node* head = nullptr;
    Node* tail = nullptr;
    Node* cursor = nullptr;
    int32_t count = 0;
};
