/*
 * Packs web questions and answers into step letters and unpacks the questions; a server's port,
 * shifted by StepLetter::kWebPorts, is its address there.
 */
#include "engine/net/WebLetters.h"

#include "engine/net/Message.h"

StepLetter WebLetters::Write(const WebQuestion& question, uint32_t from, int to) {
    MessageWriter text;
    // Read takes the parts in this same order; the body comes last because it is simply whatever
    // remains.
    text.Write(question.path).Write(question.token).WriteRest(question.body);
    return {from, StepLetter::kWebPorts + static_cast<uint32_t>(to), text.Take()};
}

WebQuestion WebLetters::Read(const StepLetter& letter) {
    MessageReader text(letter.text);
    auto path = text.Read<std::string>(), token = text.Read<std::string>();
    return {std::move(path), std::move(token), std::string(text.Rest())};
}

StepLetter WebLetters::Answer(int from, uint32_t to, int status, const std::string& body) {
    return {StepLetter::kWebPorts + static_cast<uint32_t>(from), to,
            MessageWriter().Write(status).WriteRest(body).Take()};
}
