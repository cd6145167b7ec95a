using System.Numerics;
using Common;
using Engine;

namespace Client;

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
