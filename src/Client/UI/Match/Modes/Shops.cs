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

    int left;

    protected override void EachFrame()
    {
        if (MeManager.MainGame is not GameTeamMatch game) return;
        var now = game.ShopsLeft;
        if (now == left) return;
        // At the begin the card with the goal says so.
        var isLater = TimeManager.Instance.CalcTimeElapsed(game.StartTime) > game.InfoTeamMatch.MatchInterval;
        if (left == 0 && isLater) myShout.Show(LanguageManager.Instance.GetText("msg_shops"));
        if (now > 0 && now <= myTicks) myTick?.Play();
        left = now;
        (myShops.Active, myFight.Active) = (left > 0, left == 0);
        mySeconds.Content = $"{left}";
    }
}

/// <summary>Whoever comes near a stand for the first time is told there how one buys, as long as he stays near.</summary>
public sealed class ShopHint : GameUIBase
{
    const string Told = "ToldHowToBuy";
    const float Near = 3, Far = 4, Seconds = 8;

    /// <summary>The stand that tells it.</summary>
    SceneObject? telling;

    public override void Init() => Enabled = !Preferences.Current.Has(Told);

    protected override void EachFrame()
    {
        if (MeManager.MainCharacter is not { } me) return;
        if (telling == null) Tell(me);
        else if (!telling.IsAlive() || Distance(telling, me) > Far)
        {
            BubbleDialogManager.Instance?.RemoveBubble(telling);
            Enabled = false;
        }
    }

    void Tell(MyCharacter me)
    {
        if (MeManager.MainGame is not GameTeamMatch { ShopsLeft: > 0 }) return;
        var stands = GameObjectManager.Instance!.myObjectList.OfType<AutoStore>();
        var offering = stands.Where(static stand => stand.myStoreEntity is { Offer: > 0 });
        var stand = offering.MinBy(stand => Distance(stand.Obj, me))?.Obj;
        if (stand == null || Distance(stand, me) > Near) return;
        BubbleDialogManager.Instance?.PopupTextDialog(LanguageManager.Instance.GetText("shop_hint"), stand, isSingle: true, Seconds);
        Preferences.Current.Set(Told, 1);
        telling = stand;
    }

    static float Distance(SceneObject stand, MyCharacter me) => Vector3.Distance(stand.Position, me.Obj.Position);
}
