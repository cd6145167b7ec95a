using Common;
using Engine;

namespace Client;

/// <summary>
/// An element that hangs over a character and is hidden when he shall not be noticed. Heirs listen in <see cref="Init"/>, to nobody
/// but their character: when he leaves, or when the element goes over to another, it ends by itself.
/// </summary>
public abstract class AttachToCharacterUI : Component
{
    /// <summary>The water hides a swimmer up to the chest.</summary>
    const float SwimmerSinkDepth = 0.9f;

    public AttachToObjUI myAttach;

    /// <summary>Whether the character is under cover, appears, is out of play, or is an enemy who hides.</summary>
    protected bool myCovered, myAppear, myDisable, myHide;

    public MyCharacter? myCharacter { get; private set; }

    /// <summary>Hangs the element over a character, or over another one than before.</summary>
    public virtual void Init(MyCharacter character)
    {
        this.StopListening();
        myCharacter = character;
        myAttach.myAttachObject = character.Obj;
        var actions = character.myActionAgent;
        this.Listen(character, nameof(character.OnVisibleUpdated), VisibleUpdated);
        this.Listen(character, nameof(character.OnRemove), Removed);
        this.Listen(actions, nameof(actions.OnActionStart), ActionStarted);
        this.Listen(actions, nameof(actions.OnActionEnd), ActionEnded);
        myCovered = actions.IsCurrentActionType(MyActionType.Covered);
        myAppear = actions.IsCurrentActionType(MyActionType.AppearAnimation);
        myDisable = actions.IsCurrentActionType(MyActionType.Disable);
        myHide = actions.IsCurrentActionType(MyActionType.Hide) && IsEnemy;
        myAttach.mySinkDepth = actions.IsCurrentActionType(MyActionType.InDeepWater) ? SwimmerSinkDepth : 0;
        UpdateVisible();
    }

    /// <summary>Whether he isn't quite there yet: he appears, or sits in the plane.</summary>
    protected virtual bool IsAppearing => myAppear;

    protected bool IsEnemy => myCharacter!.GetFaction() != MeManager.Faction;

    /// <summary>The own character's elements are hidden only while he isn't there at all.</summary>
    public void UpdateVisible()
    {
        var isThere = !myDisable && !IsAppearing && !myHide;
        var isNoticed = myCharacter == MeManager.MainCharacter || myCharacter!.Visible && !myCovered;
        var isShown = isThere && isNoticed;
        Obj.Active = isShown;
        if (isShown) myAttach.UpdatePosition();
    }

    void VisibleUpdated(MyGameObject character) => UpdateVisible();
    void Removed(MyGameObject character) => this.StopListening();
    void ActionStarted(SceneObject obj, BaseAction action) => UpdateFlag(action.myType, true);

    void ActionEnded(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (action != null) UpdateFlag(action.myType, false);
    }

    void UpdateFlag(MyActionType type, bool runs)
    {
        switch (type)
        {
            case MyActionType.Covered: myCovered = runs; break;
            case MyActionType.AppearAnimation: myAppear = runs; break;
            case MyActionType.Disable: myDisable = runs; break;
            case MyActionType.Hide: myHide = runs && IsEnemy; break;
            case MyActionType.InDeepWater: myAttach.mySinkDepth = runs ? SwimmerSinkDepth : 0; break;
            default: return;
        }
        UpdateVisible();
    }
}
