/*
 * Counts from 1: login 1, daily 2, activity 3, invite 4; 0 is no tab.
 */
namespace Lumo.App.Mission;

public enum MissionTabType { mission_login = 1, mission_daily, mission_activity, mission_invite }
