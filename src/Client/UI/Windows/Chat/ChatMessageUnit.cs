using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A chat message. If it links to a room or a web page, a click opens the link.</summary>
public sealed class ChatMessageUnit : Component
{
    public Text? myNameText;
    public Text myContentText;
    public Colour mySelfColor, myOthersColor;
    public PlayerIcon? myIcon;
    public RankSetter? myRank;

    /// <summary>Shown beside messages that link to a room.</summary>
    public SceneObject? myRoomMark;

    /// <summary>Resized to fit the message.</summary>
    public FreeSizeBase? mySizeWrap;

    /// <summary>Whether a colon follows the name.</summary>
    public bool myAddColon;

    /// <summary>If greater than 0, a message that is wider than this together with the name ends with dots.</summary>
    public float myMaxWidth;

    ChatCommand? myCommand;

    /// <summary>Shows a message of a channel. If there is none at the index, nothing changes.</summary>
    public void Fill(uint channel, int index)
    {
        if (ChatManager.Instance.GetMessages(channel).ElementAtOrDefault(index) is { } message) Fill(message);
    }

    public void Fill(ChatMessageInfo info)
    {
        myCommand = ChatManager.Instance.ParseMessage(info.Content);
        if (myNameText != null)
        {
            myNameText.Content = DisplayName.Of(info.Name) + (myAddColon ? "：" : "");
            myNameText.Colour = info.PlayerId == MeManager.MainPlayer?.Id ? mySelfColor : myOthersColor;
        }
        (myContentText.Content, myContentText.Colour) = (myCommand.DisplayText, myCommand.myColor);
        if (myMaxWidth > 0) UIUtils.Shorten(myContentText, myMaxWidth - (myNameText == null ? 0 : UIUtils.CalculatePrintedSize(myNameText).X));
        // Clicks on a message without a link are for what is behind it.
        myContentText.Target = myCommand.myOperation != ChatOperation.None;
        myNameText?.Target = myContentText.Target;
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
