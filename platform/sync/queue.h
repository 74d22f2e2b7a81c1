// What a thread is told by others: messages posted to it, calls that other threads wait for, and news that
// wake it from a wait for messages. Every thread has this from its first moment.
#pragma once

#include <functional>
#include <memory>
#include <winuser.h>

#pragma GCC visibility push(default) // tests drive the queues directly

namespace Layer {

// False when the thread has ended.
bool PostToThread(DWORD thread, const MSG& message);

// Takes the first posted message that fits, or only looks at it. Looking counts as having seen all news.
bool TakePosted(MSG* message, const std::function<bool(const MSG&)>& fits, bool remove);
// Whether one that fits still waits to be taken by that thread. Asked with the kernel locked.
bool IsPosted(DWORD thread, const std::function<bool(const MSG&)>& fits);

// Runs the call on that thread and waits for its end. The thread serves such calls whenever it looks for
// messages, waits for them or is itself waiting here; so does the caller while it waits. False when the
// thread has ended. No lock may be held.
bool CallOnThread(DWORD thread, const std::function<void()>& call);

// The same in two steps, for a call about something of that thread's: it may be asked for under the lock that
// keeps the subject alive. What hasn't begun when the subject ends is dropped, and its caller goes on.
struct Call;
std::shared_ptr<Call> AskThread(DWORD thread, const std::function<void()>* call, const void* subject);
bool AwaitAnswer(const std::shared_ptr<Call>& call); // false when it was dropped
void DropCallsAbout(const void* subject); // on its own thread

// The same without waiting for its end, in the order of asking; for a thread that has ended it is dropped.
void TellThread(DWORD thread, std::function<void()> call);

// Runs the calls that other threads wait for.
void ServeCalls();

// When another thread waits for this one, the work is done once all who wait have their answers. Else false.
bool AfterAnswer(std::function<void()> work);

// Something else has come for the thread (input, paint, timer: QS_ bits): it wakes as if by a message.
void WakeForNews(DWORD thread, UINT kinds);

// The moment of the layer's clock at which this thread has news by itself, its next timer. INT64_MAX: never.
void SetNextDeadline(int64_t milliseconds);

// Called on a thread that ends, before its handle becomes signalled, last registered first.
void AtThreadEnd(std::function<void()> work);

}

#pragma GCC visibility pop
