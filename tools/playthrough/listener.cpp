/*
 * Turns what happens on the screen into printed text, frame by frame. Look first lets FollowEvents
 * queue the texts of events that have just run, then checks which window is open: a talk holds its
 * page itself, while an event or news window takes the oldest text from its queue. So the events
 * must be read before the window. Tell tidies the text and prints it.
 */
#include "tools/playthrough/listener.h"

#include <algorithm>
#include <functional>
#include <ostream>
#include <regex>

#include "framework/text/language.h"
#include "game/menus/story/talk_window.h"
#include "game/state/app_data.h"
#include "tools/playthrough/chronicle.h"

namespace vadrin::playthrough {

namespace {

/// Pages stand between tabs, each after the number of its picture.
std::string WithoutPictures(const std::string& message) {
    // A page without '&' stays whole, since npos + 1 is 0. "3&Hello" and "4&Bye" give "Hello" and
    // "Bye", each then translated.
    std::string texts;
    for (const std::string& page : StringUtil::Split(message, "\t"))
        texts += (texts.empty() ? "" : "\t") + Language::LT(page.substr(page.find('&') + 1));
    return texts;
}

std::string Take(std::queue<std::string>& waiting) {
    if (waiting.empty()) return "?";
    std::string next = std::move(waiting.front());
    waiting.pop();
    return next;
}

}  // namespace

void Listener::Look() {
    if (!Game().save_) return;
    FollowEvents();
    const SubForm* window = console_.Window();
    // Remembers a missing window too, so one that opens again after a frame without any counts as
    // new.
    const bool isNew = window != std::exchange(window_, window);
    if (!window) return;
    if (const auto* talk = dynamic_cast<const form::TalkWindow*>(window)) {
        if (!isNew && talk->GetPage() == page_) return;
        page_ = talk->GetPage();
        const std::string& speaker = Game().characters_[talk->GetSpeaker()]->name_;
        return Tell(isNew ? Language::LT(speaker) : "", page_);
    }
    if (isNew && window->type_ == SubForm::TYPE_EVENT) Tell("(picture)", Take(messages_));
    if (isNew && window->type_ == SubForm::TYPE_NEWS) Tell("(news)", Take(news_));
}

void Listener::FollowEvents() {
    const AppData& game = Game();
    // On the first call the lengths differ, so the comparison below starts from zeros then as
    // well.
    Ints before = std::exchange(runs_, game.eventNum_);
    // Another game counts from zero.
    if (!std::ranges::equal(before, runs_, std::less_equal())) before = Ints(runs_.Length());
    for (const EventData& event : game.eventData_) {
        const int id = event.id_;
        if (runs_[id] <= before[id]) continue;
        for (const Ints& step : event.execsScript_) {
            if (step.Length() < 2) continue;
            if (step[0] == EventData::SCR_EVTMSG)
                messages_.push(WithoutPictures(game.eventMsgs_[step[1]]));
            if (step[0] == EventData::SCR_NEWS) news_.push(Language::LT(game.newsTexts_[step[1]]));
        }
    }
}

void Listener::Tell(const std::string& speaker, const std::string& page) {
    // Two lines, or two pages, come out as "Hi / you".
    std::string text = std::regex_replace(page, std::regex("<br>|\t"), " / ");
    text = std::regex_replace(text, std::regex("</?co[^>]*>"), "");
    out_ << (speaker.empty() ? std::string(8, ' ') : "\n" + Today() + " " + speaker + ":\n        ")
         << text << "\n";
}

}  // namespace vadrin::playthrough
