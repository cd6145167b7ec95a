using Common;
using Engine;

namespace Client;

/// <summary>The button for one skill of the local player's character.</summary>
public sealed class CharacterSkillBtn : Component
{
    int myIndex;
    MyCharacter? myCharacter;

    public DragSkillButton myButton;
    public Image? myImage;
    public CDImage? myCDImage;

    /// <summary>Created each time the button is released.</summary>
    public SceneObject? myEffectPrefab;
    public CancelSkillRegion? myCancelRegion;

    public int SkillId => myCharacter!.myCharacterEntity!.CharacterInfo.SkillList[myIndex];

    protected override void WhenCreated()
    {
        myButton.OnDown += Pressed;
        myButton.OnButtonDrag += Dragged;
        myButton.OnUp += Released;
        myButton.OnButtonDragEnd += () => SkillPanel.Instance?.FireSkillDragEnd(myIndex);
    }

    /// <param name="index">Index in the character's skill list.</param>
    public void InitSkill(MyCharacter? character, int index)
    {
        (myCharacter, myIndex) = (character, index);
        if (character == null || index >= character.myCharacterEntity!.CharacterInfo.SkillList.Count) return;
        if (GameEntityManager.Instance.GetEntityInfo(SkillId) is { } skill) myImage?.Sprite = Resources.Find<Sprite>(skill.Icon);
        myCDImage?.Init(character, index);
    }

    void Pressed(PointerEvent pointer)
    {
        if (!myCharacter.IsAlive()) return;
        SkillPanel.Instance?.FireSkillBtnDown(pointer, myIndex);
        SkillPanel.Instance?.ShowIndicateDelay(myButton);
    }

    void Dragged(SceneObject button, PointerEvent pointer)
    {
        if (!myCharacter.IsAlive()) return;
        SkillPanel.Instance?.FireSkillDrag(myIndex, pointer);
        IndicateManager.Instance?.ShowIndicate(SkillId, myButton, myCancelRegion, force: false);
    }

    void Released(PointerEvent pointer)
    {
        IndicateManager.Instance?.HideIndicate(force: SkillPanel.Instance is { mySkillCanceled: true });
        SkillPanel.Instance?.FireSkillBtnUp(pointer, myIndex, myButton.IsDrag);
        if (myEffectPrefab != null) UIUtils.Instantiate(myEffectPrefab, myButton.Obj.Parent!);
    }
}
