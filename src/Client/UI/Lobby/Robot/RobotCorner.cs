namespace Client;

/// <summary>Buttons at the corners of the robot: left or right, top or bottom, as seen by the player.</summary>
public enum RobotCorner { LT, RT, LB, RB }
