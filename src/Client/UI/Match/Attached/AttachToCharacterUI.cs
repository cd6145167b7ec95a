using Common;
using Engine;

namespace Client;

/// <summary>
/// An element over a character, hidden while the character should not be noticed. Subclasses subscribe to events in <see cref="Init"/>. All
/// their subscriptions end automatically when the character is removed or the element is given to another character.
/// </summary>
public abstract class AttachToCharacterUI : Component
{
    /// <summary>How much lower the element hangs over a swimmer, whose body is under water up to the chest.</summary>
    const float SwimmerSinkDepth = 0.9f;

    public AttachToObjUI myAttach;

    /// <summary>Whether the character has a running action of this type. <see cref="myHide"/> is set only for enemies.</summary>
    protected bool myCovered, myAppear, myDisable, myHide;

    public MyCharacter? myCharacter { get; private set; }

    /// <summary>Attaches the element to a character and detaches it from the previous one.</summary>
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

    /// <summary>Whether the character is still appearing, which includes the ride in the plane.</summary>
    protected virtual bool IsAppearing => myAppear;

    protected bool IsEnemy => myCharacter!.GetFaction() != MeManager.Faction;

    /// <summary>
    /// Shows or hides the element. Elements of the local player's character are hidden only while it is disabled or still appearing.
    /// </summary>
    public void UpdateVisible()
    {
        var isPresent = !myDisable && !IsAppearing && !myHide;
        var isNoticeable = myCharacter == MeManager.MainCharacter || myCharacter!.Visible && !myCovered;
        var isShown = isPresent && isNoticeable;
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

    void UpdateFlag(MyActionType type, bool isRunning)
    {
        switch (type)
        {
            case MyActionType.Covered: myCovered = isRunning; break;
            case MyActionType.AppearAnimation: myAppear = isRunning; break;
            case MyActionType.Disable: myDisable = isRunning; break;
            case MyActionType.Hide: myHide = isRunning && IsEnemy; break;
            case MyActionType.InDeepWater: myAttach.mySinkDepth = isRunning ? SwimmerSinkDepth : 0; break;
            default: return;
        }
        UpdateVisible();
    }
}
