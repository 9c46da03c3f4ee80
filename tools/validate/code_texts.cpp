/*
 * Collects the Japanese texts in C++ source, with file and line, leaving out those in statements
 * that log or make an exception. CodeTexts walks a folder and hands its files to TextsOfSource,
 * which runs a Source over each. Source gathers neighboring literals in text_ and the code before
 * them in statement_; the next character of code, or the end, makes Finish judge the text and
 * empty text_.
 */
#include "tools/validate/code_texts.h"

#include <algorithm>

#include "tools/tables/text.h"

namespace vadrin::validate {

namespace {

// Goes through C++ source and stops at nothing but texts. Neighboring texts are one.
class Source {
public:
    // Keeps a reference to the code, which must outlive the object.
    Source(const std::string& code, const std::string& name) : code_(code), name_(name) {}

    std::vector<CodeText> Texts() {
        while (at_ < code_.size()) {
            // Comments go first, so that quotes in them open nothing. They don't call Finish, so
            // texts on both sides of a comment become one.
            if (StartsWith("//")) SkipTo("\n");
            else if (StartsWith("/*")) SkipTo("*/");
            else if (code_[at_] == '\'' && !InNumber()) Quoted();
            else if (code_[at_] == '"') Text();
            else Code();
        }
        Finish();
        return std::move(texts_);
    }

private:
    bool StartsWith(std::string_view sign) const {
        return std::string_view(code_).substr(at_).starts_with(sign);
    }
    void SkipTo(std::string_view end) {
        const size_t found = code_.find(end, at_ + 1);
        Move(found == code_.npos ? code_.size() : found + end.size());
    }
    void Move(size_t to) {
        line_ += std::count(code_.begin() + at_, code_.begin() + to, '\n');
        at_ = to;
    }
    bool InNumber() const { return at_ > 0 && std::isdigit(Byte(code_[at_ - 1])); }  // 1'000
    // isdigit and isspace take no negative values but EOF, and bytes beyond ASCII are negative
    // where char is signed.
    static unsigned char Byte(char c) { return static_cast<unsigned char>(c); }

    void Code() {
        const char c = code_[at_];
        // Blanks aren't kept, so `Log :: Info` is still found as "Log::". Finish has to come
        // before a ";" clears the statement it looks at.
        if (!std::isspace(Byte(c))) {
            Finish();
            statement_ += c;
            if (c == ';' || c == '{' || c == '}') statement_.clear();
        }
        Move(at_ + 1);
    }

    std::string Quoted() {
        const char quote = code_[at_++];
        std::string text;
        while (at_ < code_.size() && code_[at_] != quote) {
            char c = code_[at_++];
            if (c == '\\' && at_ < code_.size()) {
                // Apart from n and t, an escape leaves the character behind the backslash, so an
                // escaped quote doesn't end the text.
                c = code_[at_++];
                if (c == 'n') c = '\n';
                if (c == 't') c = '\t';
            }
            text += c;
        }
        ++at_;
        return text;
    }

    void Text() {
        if (text_.empty()) start_ = line_;
        text_ += Quoted();
    }

    void Finish() {
        // In UTF-8, kana and kanji start with a byte from 0xe3 up: "木" is e6 9c a8 and counts, "é"
        // is c3 a9 and doesn't.
        const bool japanese =
            std::any_of(text_.begin(), text_.end(), [](char c) { return Byte(c) >= 0xe3; });
        const bool shown = statement_.find("Log::") == statement_.npos &&
                           statement_.find("ErrorLog(") == statement_.npos &&
                           statement_.find("Exception(") == statement_.npos;
        if (japanese && shown) texts_.push_back({name_ + ":" + std::to_string(start_), text_});
        text_.clear();
    }

    const std::string& code_;
    const std::string name_;
    size_t at_ = 0;
    long line_ = 1, start_ = 1;
    std::string statement_, text_;
    std::vector<CodeText> texts_;
};

}  // namespace

std::vector<CodeText> TextsOfSource(const std::string& source, const std::string& name) {
    return Source(source, name).Texts();
}

std::vector<CodeText> CodeTexts(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const auto kind = entry.path().extension();
        if (kind == ".cpp" || kind == ".h") files.push_back(entry.path());
    }
    // The order of a directory walk isn't fixed; sorting gives the same list each time.
    std::sort(files.begin(), files.end());
    std::vector<CodeText> texts;
    for (const auto& file : files) {
        for (CodeText& text : TextsOfSource(tables::ReadFile(file), file.lexically_normal()))
            texts.push_back(std::move(text));
    }
    return texts;
}

}  // namespace vadrin::validate
