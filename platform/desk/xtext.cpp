#include "platform/desk/xtext.h"

#include <chrono>
#include <memory>
#include <mutex>
#include <poll.h>
#include <xcb/xcb.h>

#include "platform/sync/kernel.h"

namespace Layer {

using Clock = std::chrono::steady_clock;

constexpr std::chrono::seconds patience { 1 }; // without an answer
constexpr size_t longest = 16'000'000; // bytes

template <class Reply> static auto Own(Reply* reply)
{
    return std::unique_ptr<Reply, decltype(&free)>(reply, free);
}

namespace {

    // A connection of its own, so that nobody else takes the answers, and a window for them to arrive at.
    class Reader {
    public:
        Reader()
        {
            if (xcb_connection_has_error(server))
                return;
            const xcb_screen_t* screen = xcb_setup_roots_iterator(xcb_get_setup(server)).data;
            const uint32_t wanted = XCB_EVENT_MASK_PROPERTY_CHANGE;
            window = xcb_generate_id(server);
            xcb_create_window(server, 0, window, screen->root, 0, 0, 1, 1, 0, XCB_WINDOW_CLASS_INPUT_ONLY, 0,
                XCB_CW_EVENT_MASK, &wanted);
        }
        ~Reader() { xcb_disconnect(server); }
        Reader(const Reader&) = delete;

        // False when the owner doesn't answer.
        bool Read(std::string& text)
        {
            const xcb_atom_t kind = Atom("UTF8_STRING"), pieces = Atom("INCR");
            asked = Owner();
            xcb_convert_selection(server, window, Atom("CLIPBOARD"), kind, place, XCB_CURRENT_TIME);
            const auto answer = Await(XCB_SELECTION_NOTIFY);
            if (!answer)
                return false;
            if (reinterpret_cast<xcb_selection_notify_event_t*>(answer.get())->property == XCB_NONE)
                return true;
            if (Take(text) != pieces)
                return true;
            text.clear();
            for (size_t before = 0; text.size() < longest; before = text.size()) {
                if (!AwaitPiece())
                    return false;
                Take(text);
                if (text.size() == before)
                    return true;
            }
            return true;
        }

        // The one that was asked still has the text, and has said nothing more.
        bool StillWaits() { return asked && Owner() == asked && !Own(xcb_poll_for_event(server)); }

    private:
        using Event = std::unique_ptr<xcb_generic_event_t, decltype(&free)>;

        xcb_atom_t Atom(const std::string& name)
        {
            const auto cookie = xcb_intern_atom(server, false, uint16_t(name.size()), name.data());
            const auto reply = Own(xcb_intern_atom_reply(server, cookie, nullptr));
            return reply ? reply->atom : xcb_atom_t(XCB_NONE);
        }

        xcb_window_t Owner()
        {
            const auto cookie = xcb_get_selection_owner(server, Atom("CLIPBOARD"));
            const auto reply = Own(xcb_get_selection_owner_reply(server, cookie, nullptr));
            return reply ? reply->owner : xcb_window_t(XCB_NONE);
        }

        // Adds what lies there and tells its type. That it is gone asks for the next piece.
        xcb_atom_t Take(std::string& text)
        {
            const auto cookie = xcb_get_property(server, true, window, place, XCB_ATOM_ANY, 0, longest / 4);
            const auto reply = Own(xcb_get_property_reply(server, cookie, nullptr));
            if (!reply)
                return XCB_NONE;
            const auto* bytes = static_cast<const char*>(xcb_get_property_value(reply.get()));
            text.append(bytes, size_t(xcb_get_property_value_length(reply.get())));
            return reply->type;
        }

        Event Await(uint8_t type)
        {
            xcb_flush(server);
            for (const auto end = Clock::now() + patience; !xcb_connection_has_error(server);) {
                while (Event event = Own(xcb_poll_for_event(server))) {
                    if ((event->response_type & 0x7F) == type)
                        return event;
                }
                const auto left = std::chrono::ceil<std::chrono::milliseconds>(end - Clock::now()).count();
                if (left <= 0)
                    break;
                pollfd answer = { xcb_get_file_descriptor(server), POLLIN, 0 };
                poll(&answer, 1, int(left));
            }
            return Own<xcb_generic_event_t>(nullptr);
        }

        bool AwaitPiece()
        {
            while (const Event event = Await(XCB_PROPERTY_NOTIFY)) {
                const auto* change = reinterpret_cast<xcb_property_notify_event_t*>(event.get());
                if (change->atom == place && change->state == XCB_PROPERTY_NEW_VALUE)
                    return true;
            }
            return false;
        }

        xcb_connection_t* const server = xcb_connect(nullptr, nullptr);
        xcb_window_t window = 0, asked = 0;
        const xcb_atom_t place = Atom("TRAINER_TEXT");
    };

}

std::string CopiedText()
{
    static auto& lock = *new std::mutex;
    static auto& unanswered = *new std::unique_ptr<Reader>; // some programs end when whoever asked is gone
    OutsideWait waiting;
    std::lock_guard guard(lock);
    if (unanswered && unanswered->StillWaits())
        return "";
    unanswered = std::make_unique<Reader>();
    std::string text;
    if (!unanswered->Read(text))
        return "";
    unanswered.reset();
    return text;
}

}
