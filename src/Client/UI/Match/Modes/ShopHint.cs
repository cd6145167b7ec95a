using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Explains how to buy on the nearest shop stand when the shops open for the first time. The hint disappears when the goods are sold or the
/// player walks away. If another toy buys the goods before the player can have read the hint, it moves to the next stand.
/// </summary>
public sealed class ShopHint : GameUIBase
{
    const string HintShownKey = "ToldHowToBuy";
    const float ShownSeconds = 8, ReadingSeconds = 3;

    /// <summary>At <see cref="ShowDistance"/>, a stand is visible, also from each starting position.</summary>
    const float ShowDistance = 6, HideDistance = 7;

    /// <summary>The stand that shows the hint.</summary>
    AutoStore? hintedStand;

    /// <summary>When the hint appeared on that stand, in seconds.</summary>
    double shownTime;

    /// <summary>The player's money at that time.</summary>
    int money;

    public override void Init() => Enabled = !Preferences.Current.Has(HintShownKey);

    protected override void EachFrame()
    {
        if (MeManager.MainCharacter is not { } me) return;
        if (hintedStand == null) TryShow(me);
        else if (!hintedStand.IsAlive() || !HasAffordableGoods(hintedStand) || Distance(hintedStand, me) > HideDistance)
        {
            BubbleDialogManager.Instance?.RemoveBubble(hintedStand.Obj);
            Enabled = Time.Seconds - shownTime < ReadingSeconds && GetMoney(me) >= money && Distance(hintedStand, me) <= HideDistance;
            hintedStand = null;
        }
    }

    void TryShow(MyCharacter me)
    {
        if (MeManager.MainGame is not GameTeamMatch { ShopSecondsLeft: > 0 }) return;
        var stands = GameObjectManager.Instance!.myObjectList.OfType<AutoStore>();
        var stand = stands.Where(HasAffordableGoods).MinBy(stand => Distance(stand, me));
        if (stand == null || Distance(stand, me) > ShowDistance) return;
        BubbleDialogManager.Instance?.PopupTextDialog(LanguageManager.Instance.GetText("shop_hint"), stand.Obj, isSingle: true, ShownSeconds);
        Preferences.Current.Set(HintShownKey, 1);
        (hintedStand, shownTime, money) = (stand, Time.Seconds, GetMoney(me));
    }

    static bool HasAffordableGoods(AutoStore stand) => stand.myStoreEntity is { OfferedClassId: > 0 } && stand.CanBuy();

    static int GetMoney(MyCharacter me) => me.myCharacterEntity?.Money ?? 0;

    static float Distance(AutoStore stand, MyCharacter me) => Vector3.Distance(stand.Obj.Position, me.Obj.Position);
}
