using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Shows on the panel between the scores how long the shops stay open. During a fight, another message is shown instead.</summary>
public sealed class ShopClock : GameUIBase
{
    public SceneObject myShops, myFight;
    public Text mySeconds;
    public Shout myShout;

    /// <summary>Played each second during the last <see cref="myTicks"/> seconds.</summary>
    public UISound? myTick;
    public int myTicks = 3;

    int secondsLeft;

    protected override void EachFrame()
    {
        if (MeManager.MainGame is not GameTeamMatch game) return;
        var seconds = game.ShopSecondsLeft;
        if (seconds == secondsLeft) return;
        // At the start of the match, the goal panel already announces the shops.
        var isLater = TimeManager.Instance.CalcTimeElapsed(game.StartTime) > game.InfoTeamMatch.MatchInterval;
        if (secondsLeft == 0 && isLater) myShout.Show(LanguageManager.Instance.GetText("msg_shops"));
        if (seconds > 0 && seconds <= myTicks) myTick?.Play();
        secondsLeft = seconds;
        (myShops.Active, myFight.Active) = (secondsLeft > 0, secondsLeft == 0);
        mySeconds.Content = $"{secondsLeft}";
    }
}

/// <summary>
/// Explains how to buy when the player approaches a shop stand for the first time. The hint disappears when the player walks away.
/// </summary>
public sealed class ShopHint : GameUIBase
{
    const string HintShownKey = "ToldHowToBuy";
    const float ShowDistance = 3, HideDistance = 4, ShownSeconds = 8;

    /// <summary>The stand that shows the hint.</summary>
    SceneObject? hintedStand;

    public override void Init() => Enabled = !Preferences.Current.Has(HintShownKey);

    protected override void EachFrame()
    {
        if (MeManager.MainCharacter is not { } me) return;
        if (hintedStand == null) TryShow(me);
        else if (!hintedStand.IsAlive() || Distance(hintedStand, me) > HideDistance)
        {
            BubbleDialogManager.Instance?.RemoveBubble(hintedStand);
            Enabled = false;
        }
    }

    void TryShow(MyCharacter me)
    {
        if (MeManager.MainGame is not GameTeamMatch { ShopSecondsLeft: > 0 }) return;
        var stands = GameObjectManager.Instance!.myObjectList.OfType<AutoStore>();
        var stockedStands = stands.Where(static stand => stand.myStoreEntity is { OfferedClassId: > 0 });
        var stand = stockedStands.MinBy(stand => Distance(stand.Obj, me))?.Obj;
        if (stand == null || Distance(stand, me) > ShowDistance) return;
        BubbleDialogManager.Instance?.PopupTextDialog(LanguageManager.Instance.GetText("shop_hint"), stand, isSingle: true, ShownSeconds);
        Preferences.Current.Set(HintShownKey, 1);
        hintedStand = stand;
    }

    static float Distance(SceneObject stand, MyCharacter me) => Vector3.Distance(stand.Position, me.Obj.Position);
}
