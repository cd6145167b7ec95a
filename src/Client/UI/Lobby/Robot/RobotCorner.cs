namespace Client;

/// <summary>The corner buttons of the robot, as the player sees them: left, right, top, bottom.</summary>
public enum RobotCorner { LT, RT, LB, RB }
