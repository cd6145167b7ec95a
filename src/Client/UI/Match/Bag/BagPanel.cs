using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The bag of the local player's character, shown in modes that have one or if it contains something. The server changes the bag; this
/// panel only displays it.
/// </summary>
public sealed class BagPanel : GameUIBase
{
    readonly List<BagCellUI> myUiList = [];
    int mySelectedIndex = -1;
    Routine? hideRoutine;

    public SceneObject myBagItemPrefab, myItemSlot, myTipObject;

    /// <summary>Region to which an item is dragged to throw it out.</summary>
    public CancelSkillRegion myDropRegion;

    public UIEffectList myTipFadeout;
    public float myTipFadeoutTime = 0.1f;
    public Text myNameText, myMemoText;
    public Group myTipCanvas;

    public static BagPanel? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        this.StopListening(previous?.myCharacterEntity);
        Clear();
        if (current?.myCharacterEntity is not { } me) return;
        this.Listen(me, nameof(me.OnBagUpdated), HandleOnBagUpdated);
        if (IsNeeded(me)) ShowCells(me);
    }

    static bool IsNeeded(CharacterEntity me) => MeManager.MainGame?.Info.HasBag == true || me.Bag.Count > 0;

    void Clear()
    {
        UIUtils.DestroyChildren(myItemSlot);
        myUiList.Clear();
        mySelectedIndex = -1;
        myTipObject.Active = false;
    }

    void ShowCells(CharacterEntity me)
    {
        for (var i = 0; i < Const.BAG_CAPACITY; i++)
        {
            var cell = UIUtils.Instantiate(myBagItemPrefab, myItemSlot).Get<BagCellUI>()!;
            cell.myBtn.myCancelSkillRegion = myDropRegion;
            myUiList.Add(cell);
            cell.Init(i, me.Bag.GetValueOrDefault(i));
        }
    }

    void HandleOnBagUpdated(CharacterEntity character, int index)
    {
        if (!IsNeeded(character))
        {
            Clear();
            return;
        }
        if (myUiList.Count == 0) ShowCells(character);
        if (index < 0 || index >= myUiList.Count) return;
        if (mySelectedIndex >= 0) myUiList[mySelectedIndex].Unselected();
        mySelectedIndex = index;
        myUiList[index].Init(index, MeManager.MainCharacterEntity?.Bag.GetValueOrDefault(index));
    }

    // ---- the tooltip, which all cells share

    // Disabling stops the routine that would hide the tooltip, so it is hidden here.
    protected override void WhenDisabled() => myTipObject.Active = false;

    public void ShowTip(int classId)
    {
        if (GameEntityManager.Instance.GetEntityInfo(classId) is not { } info) return;
        hideRoutine?.Stop();
        myTipFadeout.Stop();
        myTipCanvas.Opacity = 1;
        myTipObject.Active = true;
        myNameText.Content = LanguageManager.Instance.GetText(info.Name);
        myMemoText.Content = LanguageManager.Instance.GetText(info.Memo);
    }

    public void HideTip()
    {
        hideRoutine?.Stop();
        myTipFadeout.ResetToStart();
        myTipFadeout.PlayForward();
        hideRoutine = Run(Hide());
    }

    IEnumerator Hide()
    {
        yield return Wait.Seconds(myTipFadeoutTime);
        myTipObject.Active = false;
    }
}
