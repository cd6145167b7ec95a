namespace Client;

/// <summary>Reaction of the robot to a word that is typed on its screen.</summary>
public sealed record RobotCommand
{
    /// <summary>The word, in lower case.</summary>
    public string Command = "";

    /// <summary>Template of the robot's answer.</summary>
    public RobotTalkText? Output;

    /// <summary>State that is played after the answer.</summary>
    public string Animation = "";

    /// <summary>Seconds between the answer and the animation.</summary>
    public float AnimationDelay;
    public int AnimLayer;
}
