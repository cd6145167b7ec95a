namespace Client;

/// <summary>What the robot does for a word that is typed on its screen.</summary>
public sealed record RobotCommand
{
    /// <summary>The word, in small letters.</summary>
    public string Command = "";

    /// <summary>The answer.</summary>
    public RobotTalkText? Output;

    /// <summary>The state that is played some seconds after the answer.</summary>
    public string Animation = "";
    public float AnimationDelay;
    public int AnimLayer;
}
