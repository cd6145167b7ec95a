namespace Client;

/// <summary>The robot's voice.</summary>
public sealed class RobotSound : SoundPlayer<RobotSound>;
