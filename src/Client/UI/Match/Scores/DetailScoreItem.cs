using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A row of the score table. Its template determines the columns.</summary>
public sealed class DetailScoreItem : Component
{
    public Colour mySelfColor, mySelfOutlineColor, myEnermyColor, myEnermyOutlineColor, myFriendColor, myFriendOutlineColor;
    public Text? myNumText, myNameText, myScoreText, myKillText, myHelpText, myDieText;

    public Image? myIcon;
    public Sprite? myTop1Icon, myTop2Icon, myTop3Icon, myOtherIcon;

    /// <summary>Shown only for the first three ranks.</summary>
    public SceneObject? myTopObj;

    /// <summary>The frame of the portrait shows the team. The background of the row marks the local player.</summary>
    public Image? myFace, myFrame, myRow;
    public Colour mySelfFrame, myFriendFrame, myEnermyFrame;
    public Sprite? mySelfRow, myOtherRow, myFriendShape, myEnermyShape;

    /// <param name="rank">Starts at 1.</param>
    public void Refresh(CharacterGameData data, int rank)
    {
        if (myNameText != null) ShowName(myNameText, data);
        Show(myKillText, data.KillCount);
        Show(myHelpText, data.HelpCount);
        Show(myDieText, data.DieCount);
        Show(myScoreText, data.Score);
        Show(myNumText, rank);
        var isTop = rank <= 3;
        myNumText?.Obj.Active = !isTop;
        myTopObj?.Active = isTop;
        if (myIcon == null) return;
        myIcon.Sprite = rank switch { 1 => myTop1Icon, 2 => myTop2Icon, 3 => myTop3Icon, _ => myOtherIcon };
        myIcon.Enabled = myIcon.Sprite != null;
        myIcon.SetNativeSize();
    }

    void ShowName(Text text, CharacterGameData data)
    {
        // For a player who has left, the row keeps its previous name.
        if (data.GetCharacter(MeManager.MainGame!) is { } character)
        {
            text.Content = DisplayName.Of(character);
            myFace?.Sprite = Resources.Find<Sprite>(character.Info.Icon);
        }
        else LogUtils.Error("character not exist;");
        var isSelf = data.CharacterId == MeManager.MainCharacterEntity?.Id;
        (text.Colour, text.OutlineColour, var frame) = Relations.Of(data.Faction, isSelf) switch
        {
            Relation.Self => (mySelfColor, mySelfOutlineColor, mySelfFrame),
            Relation.Friend => (myFriendColor, myFriendOutlineColor, myFriendFrame),
            _ => (myEnermyColor, myEnermyOutlineColor, myEnermyFrame),
        };
        myFrame?.Colour = frame;
        myFrame?.Sprite = data.Faction == MeManager.Faction ? myFriendShape : myEnermyShape;
        myRow?.Sprite = isSelf ? mySelfRow : myOtherRow;
    }

    static void Show(Text? text, int value)
    {
        text?.Content = $"{value}";
    }
}
