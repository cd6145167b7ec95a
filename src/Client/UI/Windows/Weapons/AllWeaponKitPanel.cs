/*
 * Lists the kits that BreakKits returns for the player's ActiveWeaponKitIds and shows details of
 * the selected one. Opening the window, player updates and completed sales all go through Fill,
 * which rebuilds the grid and then calls Select. Select also loads the kit into myIcon, from which
 * selling and equipping take their kit id, so a selection has to come before either.
 */
using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>A window with the player's kits that no weapon uses. They can be sold or put on a weapon.</summary>
public sealed class AllWeaponKitPanel : PlayerUIBase
{
    public WeaopnKitsSelector myGrid;
    public WeaponKitIcon myIcon;
    public Text myCurrentKitName, myCurrentKitDesc, myFitWeaponText, mySellText;
    public WeaponKitPropUI myProps;
    public Button mySellBtn, myEquipBtn;
    public UISound mySoldSound;

    /// <summary><see cref="myEmptyObj"/> replaces <see cref="myInfoPanel"/> if there are no kits.</summary>
    public SceneObject myEmptyObj, myInfoPanel;

    /// <summary>The index of the selected kit, or below 0 if there is none.</summary>
    int mySelectIndex;

    protected override void WhenCreated()
    {
        myGrid.OnClick += icon => Select(myGrid.IndexOf(icon));
        mySellBtn.Clicked += Sell;
        myEquipBtn.Clicked += () => KitFitWeaponPanel.Popup(myIcon.KitID, weapon =>
        {
            WindowManager.Instance.Close(Obj);
            WindowManager.Open<WeaponManualPanel>().ShowKitPanel(weapon, openLeftPanel: true);
        });
    }

    protected override void HandlePlayerUpdate() => Fill(mySelectIndex);

    public void OnOpen() => Fill(0);

    public void OnClose() => MeManager.MainPlayer?.NotifyClickCollection(RewardType.WeaponKit);

    void Fill(int selectedIndex)
    {
        var kits = WeaponKitManager.BreakKits(MeManager.MainPlayer!.ActiveWeaponKitIds);
        myGrid.Show(kits);
        // Keeps the selection in range when the list shrinks: after selling the last of three
        // kits, index 2 becomes 1. An empty list gives -1.
        Select(Math.Min(selectedIndex, kits.Count - 1));
    }

    void Select(int index)
    {
        mySelectIndex = index;
        var icon = myGrid.Choose(index);
        myEmptyObj.Active = icon == null;
        myInfoPanel.Active = icon != null;
        if (icon == null || WeaponKitInfo.Find(icon.KitID) is not { } kit) return;
        myIcon.Init(kit.ClassId);
        (myCurrentKitName.Content, myCurrentKitDesc.Content) = (kit.Name, kit.Memo);
        myFitWeaponText.Content = WeaponKitManager.Instance.GetFitWeapons(kit.ClassId).Replace(",", ", ");
        mySellText.Content = GetPrice(kit.ClassId).ToString("0.#", CultureInfo.InvariantCulture);
        myProps.Show([kit]);
    }

    static float GetPrice(int kit) => RewardInfo.Find(kit)?.ResalePrice ?? 0;

    void Sell()
    {
        // Read before the question opens, so the answer applies to this kit even if the selection
        // changes meanwhile.
        var kit = myIcon.KitID;
        var question = LanguageManager.Instance.FormatText("msg_sell_kit", (int)GetPrice(kit));
        ConfirmDialog.Popup(question, () => OperPlayerSellKit.DoOperation(kit, (_, _) =>
        {
            mySoldSound.Play();
            // The same index now points to the kit that followed the sold one, or to the new last
            // kit.
            Fill(mySelectIndex);
        }));
    }
}
