/*
 * Displays one character's rank, money and name, and rewrites only what differs from the last
 * call. Refresh is the entry point: it compares its arguments with the cached character, money and
 * rank, and Bind moves the subscriptions when the row is given to another character. Between
 * refreshes, the action handlers recolour the name when an Offline action starts or ends.
 */
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A row of the ranking with a player's name and marbles.</summary>
public sealed class CharacterMoneyItem : Component
{
    static readonly Colour offlineColour = new(0.5f, 0.5f, 0.5f, 1);

    CharacterEntity? myCharacter;
    /// <summary>
    /// Money starts at -1 so that a balance of 0 still counts as a change on the first Refresh.
    /// Rank starts at 0, below the first place, 1.
    /// </summary>
    int rank, money = -1;

    public Colour mySelfColor, mySelfOutlineColor, myEnermyColor, myEnermyOutlineColor, myFriendColor, myFriendOutlineColor;
    public Text myNumText;
    public Text? myNameText, myMoneyText;
    public Image myIcon;

    public Sprite? myTop1Icon, myTop2Icon, myTop3Icon, myOtherIcon;
    public SceneObject? myTopObj;

    public void Refresh(CharacterEntity character, int num)
    {
        if (character != myCharacter) Bind(character);
        if (money != character.Money) ShowMoney(character.Money);
        if (rank != num) ShowRank(num);
    }

    void Bind(CharacterEntity character)
    {
        // A row can be given to another character, so the old subscriptions must go first.
        // Otherwise the previous character's actions would still recolour this name.
        this.StopListening();
        myCharacter = character;
        var actions = character.MyCharacter?.myActionAgent;
        if (actions != null)
        {
            this.Listen(actions, nameof(actions.OnActionStart), ActionStartHandler);
            this.Listen(actions, nameof(actions.OnActionEnd), ActionEndHandler);
        }
        if (myNameText == null) return;
        ShowName();
        this.WhenLanguageChanges(ShowName);
        var (colour, outline) = Relations.Of(character) switch
        {
            Relation.Self => (mySelfColor, mySelfOutlineColor),
            Relation.Friend => (myFriendColor, myFriendOutlineColor),
            _ => (myEnermyColor, myEnermyOutlineColor),
        };
        myNameText.Colour = actions?.IsCurrentActionType(MyActionType.Offline) == true ? offlineColour : colour;
        myNameText.OutlineColour = outline;
    }

    void ShowName() => myNameText!.Content = DisplayName.Of(myCharacter!);

    void ShowMoney(int marbles)
    {
        money = marbles;
        myMoneyText?.Content = $"{marbles}";
    }

    void ShowRank(int num)
    {
        rank = num;
        // For 2 this picks myTop2Icon, hides the number and shows myTopObj. For 5 the medal is
        // null, so myOtherIcon and the number appear.
        var medal = num switch { 1 => myTop1Icon, 2 => myTop2Icon, 3 => myTop3Icon, _ => null };
        myIcon.Sprite = medal ?? myOtherIcon;
        myIcon.Enabled = myIcon.Sprite != null;
        myNumText.Content = $"{num}";
        myNumText.Obj.Active = num > 3;
        myTopObj?.Active = num <= 3;
    }

    void ActionStartHandler(SceneObject obj, BaseAction action)
    {
        if (action.myType == MyActionType.Offline) myNameText?.Colour = offlineColour;
    }

    void ActionEndHandler(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (action?.myType == MyActionType.Offline) myNameText?.Colour = GameUIRoot.Instance!.GetFactionUIColor(myCharacter!);
    }
}
