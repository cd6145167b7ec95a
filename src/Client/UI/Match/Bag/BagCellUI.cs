using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>A cell of the bag. A tap uses the item in it; dragging the item to the drop region throws it out.</summary>
public sealed class BagCellUI : Component, IPointerClick
{
    BagCell? myCell;
    int myIndex;
    IBagAmountObject? myAmountObj;
    Routine? hideRoutine;

    public SceneObject myContent;
    public Image myImage;

    /// <summary>
    /// <see cref="myCountText"/> shows how many items are stacked, <see cref="myAmountText"/> how often the first one can still be used.
    /// </summary>
    public Text myCountText, myAmountText;

    public DragSkillButton myBtn;

    /// <summary>Played when the cell receives an item.</summary>
    public UIEffectList? myEffectScale;
    public SceneObject? myEffectPrefab;

    /// <summary>Shown while the tooltip describes this cell.</summary>
    public SceneObject mySelectEffect;
    public float myDelayHideTipTime = 3;

    GameEntity? FirstItem => MeManager.MainGame?.GetEntity(myCell?.Entities.FirstOrDefault() ?? 0);

    protected override void WhenCreated()
    {
        myBtn.OnDown += MyBtn_OnDown;
        myBtn.OnUp += MyBtn_OnUp;
    }

    /// <param name="cell">Null for an empty cell.</param>
    public void Init(int index, BagCell? cell)
    {
        myAmountObj?.OnAmountUpdated -= HandleAmountUpdated;
        (myIndex, myCell) = (index, cell);
        myAmountObj = null;
        var item = FirstItem;
        myContent.Active = myBtn.Enabled = item != null;
        if (item == null)
        {
            ShowAmount();
            HideTip();
            return;
        }
        myImage.Sprite = ResourceManager.LoadSprite(item is WeaponEntity weapon ? weapon.WeaponInfo.GameIcon : item.Info.Icon);
        myCountText.Content = cell!.Entities.Count > 1 ? $"{cell.Entities.Count}" : "";
        myAmountObj = item.WorldObject as IBagAmountObject;
        myAmountObj?.OnAmountUpdated += HandleAmountUpdated;
        ShowAmount();
        myEffectScale?.ResetToStart();
        myEffectScale?.PlayForward();
        if (myEffectPrefab != null) UIUtils.Instantiate(myEffectPrefab, Obj);
        ShowTip();
        hideRoutine?.Stop();
        hideRoutine = Run(DelayHideTip());
    }

    protected override void WhenDestroyed()
    {
        myAmountObj?.OnAmountUpdated -= HandleAmountUpdated;
    }

    void HandleAmountUpdated(IBagAmountObject item) => ShowAmount();

    void ShowAmount()
    {
        var amount = myAmountObj?.GetAmount() ?? 0;
        myAmountText.Obj.Active = amount >= 2;
        myAmountText.Content = $"{amount}";
    }

    // ---- tooltip

    protected override void WhenDisabled() => mySelectEffect.Active = false;

    public void ShowTip()
    {
        if (FirstItem is { } item) BagPanel.Instance?.ShowTip(item.Info.ClassId);
        mySelectEffect.Active = true;
    }

    public void HideTip()
    {
        BagPanel.Instance?.HideTip();
        mySelectEffect.Active = false;
    }

    public void Unselected()
    {
        hideRoutine?.Stop();
        HideTip();
    }

    IEnumerator DelayHideTip()
    {
        yield return Wait.Seconds(myDelayHideTipTime);
        HideTip();
    }

    // ---- input

    void MyBtn_OnDown(PointerEvent pointer)
    {
        if (FirstItem == null) return;
        hideRoutine?.Stop();
        ShowTip();
        myBtn.myCancelSkillRegion?.Show();
    }

    /// <summary>Uses or drops the item. The button and the drop region reset their drag state later, so it can still be read.</summary>
    void MyBtn_OnUp(PointerEvent pointer)
    {
        Unselected();
        if (!myBtn.IsDrag) OperBagClick.DoOperation(myIndex);
        else if (FirstItem != null && myBtn.myCancelSkillRegion?.Canceled == true) OperBagDrop.DoOperation(myIndex);
    }

    /// <summary>
    /// The button of an empty cell is disabled, so that keyboard navigation skips it. A click is sent to the server nevertheless, because
    /// an item may be about to arrive in the cell.
    /// </summary>
    public void PointerClicked(PointerEvent pointer)
    {
        if (FirstItem == null) OperBagClick.DoOperation(myIndex);
    }
}
