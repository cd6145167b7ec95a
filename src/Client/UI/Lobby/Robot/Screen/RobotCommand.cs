namespace Client;

/// <summary>Reaction of the robot to a word that is typed on its screen.</summary>
public sealed record RobotCommand
{
    /// <summary>The word, in lower case.</summary>
    public string Command = "";

    /// <summary>The answer.</summary>
    public RobotTalkText? Output;

    /// <summary>State that is played after the answer, and its delay in seconds.</summary>
    public string Animation = "";
    public float AnimationDelay;
    public int AnimLayer;
}
