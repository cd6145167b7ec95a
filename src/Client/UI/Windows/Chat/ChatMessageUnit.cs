using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Shows what somebody has said. A click does what his words offer: they may lead into a room or to a page.</summary>
public sealed class ChatMessageUnit : Component
{
    public Text? myNameText;
    public Text myContentText;
    public Colour mySelfColor, myOthersColor;
    public PlayerIcon? myIcon;
    public RankSetter? myRank;

    /// <summary>Shown beside words that lead into a room.</summary>
    public SceneObject? myRoomMark;

    /// <summary>Grows with the words.</summary>
    public FreeSizeBase? mySizeWrap;

    /// <summary>Whether a colon stands behind the name.</summary>
    public bool myAddColon;

    ChatCommand? myCommand;

    public void Fill(ChatMessageInfo info)
    {
        myCommand = ChatManager.Instance.ParseMessage(info.Content);
        if (myNameText != null)
        {
            myNameText.Content = DisplayName.Of(info.Name) + (myAddColon ? "：" : "");
            myNameText.Colour = info.PlayerId == MeManager.MainPlayer?.Id ? mySelfColor : myOthersColor;
        }
        (myContentText.Content, myContentText.Colour) = (myCommand.DisplayText, myCommand.myColor);
        myRoomMark?.Active = myCommand.myOperation == ChatOperation.EnterRoom;
        if (myRank != null)
        {
            myRank.Obj.Active = info.Rank != 0;
            if (info.Rank != 0) myRank.SetRank(info.Rank);
        }
        myIcon?.Fill(info.PlayerId, info.Icon, "");
        mySizeWrap?.ResizeTree();
    }

    protected override void WhenStarted() => Obj.WhenClicked(() =>
    {
        if (myCommand != null) ChatManager.Instance.DoCommand(myCommand);
    });
}

/// <summary>A row of the talk: the player's own words look other than those of the rest.</summary>
public sealed class ChatMessageUnitWrap : Component
{
    /// <summary>How he himself is shown, and how the others are.</summary>
    public List<ChatMessageUnit> myUnits;

    /// <summary>Lies round the one that is shown.</summary>
    public FreeSizeWrap myWrap;

    public void Fill(ChatMessageInfo info)
    {
        var shown = info.PlayerId == MeManager.MainPlayer?.Id ? 0 : 1;
        for (var i = 0; i < myUnits.Count; i++) myUnits[i].Obj.Active = i == shown;
        myWrap.myChild = myUnits[shown].Obj;
        myUnits[shown].Fill(info);
        myWrap.ResizeTree();
    }
}
