/*
 * Supplies the announcement, course and end steps of a contest, with the windows to open taken
 * from Parts. The announcement and end steps return the window's task, so the lobby can wait for
 * it; the course step opens its window and returns at once.
 */
#pragma once
#include "tournaments/contest/ContestActivities.h"

namespace velmora {

// The lobby's steps of a contest with a course. `Parts` names its classes:
//     struct RaceTournamentEndEventActivity : CourseEnd<RaceParts> {};

template <class Parts> class CourseStart : public StepOf<typename Parts::Contest, ContestStartActivity> {
    // The base depends on Parts, so its members are found only through this, and the call needs
    // the word template.
    Task<> ShowAnnouncement() override { return this->windows.template ShowWindowCoroutine<typename Parts::AnnounceWindow>("lobby"); }
};

template <class Parts> class CoursePresent : public StepOf<typename Parts::Contest, ContestPresentActivity> {
    void ShowCourse() override { this->windows.template ShowWindow<typename Parts::MainWindow>("lobby", ContestTab::Race); }
};

template <class Parts> class CourseEnd : public StepOf<typename Parts::Contest, ContestEndActivity> {
    std::string_view Door() const override { return Parts::door; }
    Task<> ShowEnd(Contest::End end) override {
        return this->windows.template ShowWindowCoroutine<typename Parts::MainWindow>("lobby", end);
    }
    Task<> ShowLeague(League previous, League next) override {
        return this->windows.template ShowWindowCoroutine<typename Parts::ChangeLeagueWindow>("lobby", previous, next);
    }
};

}
