using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>A cell of the bag. A touch uses what is in it; dragged to the side it is thrown out.</summary>
public sealed class BagCellUI : Component, IPointerClick
{
    BagCell? myCell;
    int myIndex;
    IBagAmountObject? myAmountObj;
    Routine? hiding;

    public SceneObject myContent;
    public Image myImage;

    /// <summary>How many things are stacked here, and how often the first one can still be used.</summary>
    public Text myCountText, myAmountText;

    public DragSkillButton myBtn;

    /// <summary>Plays when something has come into the cell.</summary>
    public UIEffectList? myEffectScale;
    public SceneObject? myEffectPrefab;

    /// <summary>Shown as long as the note tells of this cell.</summary>
    public SceneObject mySelectEffect;
    public float myDelayHideTipTime = 3;

    GameEntity? First => MeManager.MainGame?.GetEntity(myCell?.Entities.FirstOrDefault() ?? 0);

    protected override void WhenCreated()
    {
        myBtn.OnDown += MyBtn_OnDown;
        myBtn.OnUp += MyBtn_OnUp;
    }

    /// <param name="cell">None for an empty one.</param>
    public void Init(int index, BagCell? cell)
    {
        myAmountObj?.OnAmountUpdated -= ShowAmount;
        (myIndex, myCell) = (index, cell);
        myAmountObj = null;
        var thing = First;
        myContent.Active = myBtn.Enabled = thing != null;
        if (thing == null)
        {
            ShowAmount();
            HideTip();
            return;
        }
        myImage.Sprite = ResourceManager.LoadSprite(thing is WeaponEntity weapon ? weapon.WeaponInfo.GameIcon : thing.Info.Icon);
        myCountText.Content = cell!.Entities.Count > 1 ? $"{cell.Entities.Count}" : "";
        myAmountObj = thing.WorldObject as IBagAmountObject;
        myAmountObj?.OnAmountUpdated += ShowAmount;
        ShowAmount();
        myEffectScale?.ResetToStart();
        myEffectScale?.PlayForward();
        if (myEffectPrefab != null) UIUtils.Instantiate(myEffectPrefab, Obj);
        ShowTip();
        hiding?.Stop();
        hiding = Run(DelayHideTip());
    }

    protected override void WhenDestroyed()
    {
        myAmountObj?.OnAmountUpdated -= ShowAmount;
    }

    void ShowAmount()
    {
        var amount = myAmountObj?.GetAmount() ?? 0;
        myAmountText.Obj.Active = amount >= 2;
        myAmountText.Content = $"{amount}";
    }

    // ---- the note

    protected override void WhenDisabled() => mySelectEffect.Active = false;

    public void ShowTip()
    {
        if (First is { } thing) BagPanel.Instance?.ShowTip(thing.Info.ClassId);
        mySelectEffect.Active = true;
    }

    public void HideTip()
    {
        BagPanel.Instance?.HideTip();
        mySelectEffect.Active = false;
    }

    public void Unselected()
    {
        hiding?.Stop();
        HideTip();
    }

    IEnumerator DelayHideTip()
    {
        yield return Wait.Seconds(myDelayHideTipTime);
        HideTip();
    }

    // ---- touches

    void MyBtn_OnDown(PointerEvent pointer)
    {
        if (First == null) return;
        hiding?.Stop();
        ShowTip();
        myBtn.myCancelSkillRegion?.Show();
    }

    /// <summary>The button still knows whether it was dragged, and the region whether the finger is inside.</summary>
    void MyBtn_OnUp(PointerEvent pointer)
    {
        Unselected();
        if (!myBtn.IsDrag) OperBagClick.DoOperation(myIndex);
        else if (First != null && myBtn.myCancelSkillRegion?.Canceled == true) OperBagDrop.DoOperation(myIndex);
    }

    /// <summary>
    /// The button of an empty cell is off, so that keys pass over it. The server is asked all the same: something may be on its way here.
    /// </summary>
    public void PointerClicked(PointerEvent pointer)
    {
        if (First == null) OperBagClick.DoOperation(myIndex);
    }
}
