#include "guikit/qvMarkupTokenizer.h"

std::vector<qvMarkupToken> qvMarkupTokenizer::Tokenize(std::string_view source) { return NotBuiltYet(); }
std::vector<qvMarkupToken> qvJapaneseMarkupTokenizer::Tokenize(std::string_view source) { return NotBuiltYet(); }
std::vector<qvMarkupToken> qvPlainTextTokenizer::Tokenize(std::string_view source) { return NotBuiltYet(); }
