/*
 * Appends the single load step that fills the robot table.
 */
#include "tables/load_steps.h"
#include "tables/robot/robot.h"

void add_robot_tables(std::vector<LoadStep>& steps) { steps.push_back({"robots", load_table<QvRobotDT>}); }
