namespace Client;

/// <summary>Line that contains the player's name.</summary>
public sealed class RobotPlayerNameText : RobotTalkText
{
    public override void Init()
    {
        base.Init();
        myContent = string.Format(myContent, DisplayName.Of(MeManager.MainPlayer!.Name));
        myTalkLength = myContent.Length - myRepeatLastIndex;
    }
}
