using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Counts on the middle plate how long the shops are open, in place of what stands there during a fight.</summary>
public sealed class ShopClock : GameUIBase
{
    public SceneObject myShops, myFight;
    public Text mySeconds;
    public Shout myShout;

    /// <summary>Ticks in the last seconds.</summary>
    public UISound? myTick;
    public int myTicks = 3;

    int secondsLeft;

    protected override void EachFrame()
    {
        if (MeManager.MainGame is not GameTeamMatch game) return;
        var now = game.ShopSecondsLeft;
        if (now == secondsLeft) return;
        // At the begin the card with the goal says so.
        var isLater = TimeManager.Instance.CalcTimeElapsed(game.StartTime) > game.InfoTeamMatch.MatchInterval;
        if (secondsLeft == 0 && isLater) myShout.Show(LanguageManager.Instance.GetText("msg_shops"));
        if (now > 0 && now <= myTicks) myTick?.Play();
        secondsLeft = now;
        (myShops.Active, myFight.Active) = (secondsLeft > 0, secondsLeft == 0);
        mySeconds.Content = $"{secondsLeft}";
    }
}

/// <summary>Whoever comes near a stand for the first time is told there how one buys, as long as he stays near.</summary>
public sealed class ShopHint : GameUIBase
{
    const string HintShownKey = "ToldHowToBuy";
    const float ShowDistance = 3, HideDistance = 4, ShownSeconds = 8;

    /// <summary>The stand that tells it.</summary>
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
        var offering = stands.Where(static stand => stand.myStoreEntity is { OfferedClassId: > 0 });
        var stand = offering.MinBy(stand => Distance(stand.Obj, me))?.Obj;
        if (stand == null || Distance(stand, me) > ShowDistance) return;
        BubbleDialogManager.Instance?.PopupTextDialog(LanguageManager.Instance.GetText("shop_hint"), stand, isSingle: true, ShownSeconds);
        Preferences.Current.Set(HintShownKey, 1);
        hintedStand = stand;
    }

    static float Distance(SceneObject stand, MyCharacter me) => Vector3.Distance(stand.Position, me.Obj.Position);
}
