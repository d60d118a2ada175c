/*
 * Carries messages over a local stream socket whose file is the meeting. A stream knows no borders
 * between messages, so Write puts the length in front and Read takes that first, then as many
 * bytes. Pack and Unpack turn letters into the text of one such message and back. Numbers go as
 * they lie in memory, which suits programs on the same machine.
 */
#include "engine/net/StepWire.h"

#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <cstring>

// Binding and connecting take the same arguments, so join is whichever of them the caller needs.
static int Open(const std::string& file, int (*join)(int, const sockaddr*, socklen_t)) {
    const int result = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_un address{};
    address.sun_family = AF_UNIX;
    // The last byte stays 0 from the initialization and ends the path.
    file.copy(address.sun_path, sizeof address.sun_path - 1);
    if (join(result, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0) return result;
    close(result);
    return -1;
}

int StepWire::OpenMeeting(const std::string& file) {
    constexpr int kWaiting = 16;
    // Binding fails while the file exists, even if nobody listens there.
    unlink(file.c_str());  // of a keeper who was killed
    const int result = Open(file, &bind);
    if (result >= 0) listen(result, kWaiting);
    return result;
}

int StepWire::FindMeeting(const std::string& file) { return Open(file, &connect); }

static bool WriteAll(int socket, const void* data, size_t size) {
    const char* at = static_cast<const char*>(data);
    while (size > 0) {
        // May take just a part, hence the loop. Without MSG_NOSIGNAL, writing to a program that
        // has gone would end this one by SIGPIPE.
        const ssize_t count = send(socket, at, size, MSG_NOSIGNAL);
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        at += count;
        size -= static_cast<size_t>(count);
    }
    return true;
}

static bool ReadAll(int socket, void* data, size_t size) {
    char* at = static_cast<char*>(data);
    while (size > 0) {
        const ssize_t count = recv(socket, at, size, 0);
        if (count < 0 && errno == EINTR) continue;
        // 0 means that the other end has closed, perhaps in the middle of a message, which is then
        // given up.
        if (count <= 0) return false;
        at += count;
        size -= static_cast<size_t>(count);
    }
    return true;
}

bool StepWire::Write(int socket, std::string_view message) {
    const auto size = static_cast<uint32_t>(message.size());
    std::string whole(reinterpret_cast<const char*>(&size), sizeof size);
    whole += message;
    return WriteAll(socket, whole.data(), whole.size());
}

std::optional<std::string> StepWire::Read(int socket) {
    uint32_t size = 0;
    if (!ReadAll(socket, &size, sizeof size)) return {};
    std::string message(size, '\0');
    // With a size of 0 nothing more is read, and the result is an empty message, not nothing.
    return ReadAll(socket, message.data(), size) ? std::optional(std::move(message)) : std::nullopt;
}

std::string StepWire::Pack(const std::vector<StepLetter>& letters) {
    std::string message;
    for (const StepLetter& letter : letters) {
        // Twelve bytes, so a letter with a text of 5 takes 17. Unpack reads the same three numbers
        // in this order.
        const uint32_t head[] = {letter.from, letter.to, static_cast<uint32_t>(letter.text.size())};
        message.append(reinterpret_cast<const char*>(head), sizeof head);
        message += letter.text;
    }
    return message;
}

std::vector<StepLetter> StepWire::Unpack(std::string_view message) {
    std::vector<StepLetter> letters;
    while (!message.empty()) {
        uint32_t head[3];
        // Heads can begin at any byte after a text, so they are copied instead of being read in
        // place.
        std::memcpy(head, message.data(), sizeof head);
        message.remove_prefix(sizeof head);
        letters.push_back({head[0], head[1], std::string(message.substr(0, head[2]))});
        message.remove_prefix(head[2]);
    }
    return letters;
}
