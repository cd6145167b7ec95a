using Common;
using Engine;

namespace Client;

/// <summary>An element that hangs over a character and is hidden when he shall not be noticed.</summary>
public abstract class AttachToCharacterUI : Component
{
    public AttachToObjUI myAttach;

    /// <summary>Whether the character is under cover, appears, is out of play, or is an enemy who hides.</summary>
    protected bool myCovered, myAppear, myDisable, myHide;

    public MyCharacter? myCharacter { get; private set; }

    /// <summary>Hangs the element over a character, or over another one than before.</summary>
    public virtual void Init(MyCharacter character)
    {
        Unfollow();
        myCharacter = character;
        myAttach.myAttachObject = character.Obj;
        character.OnVisibleUpdated += VisibleUpdated;
        character.OnRemove += Removed;
        character.myActionAgent.OnActionStart += ActionStarted;
        character.myActionAgent.OnActionEnd += ActionEnded;
        var actions = character.myActionAgent;
        myCovered = actions.IsCurrentActionType(MyActionType.Covered);
        myAppear = actions.IsCurrentActionType(MyActionType.AppearAnimation);
        myDisable = actions.IsCurrentActionType(MyActionType.Disable);
        myHide = actions.IsCurrentActionType(MyActionType.Hide) && IsEnemy;
        UpdateVisible();
    }

    protected override void WhenDestroyed() => Unfollow();

    bool IsEnemy => myCharacter!.GetFaction() != MeManager.Faction;

    /// <summary>The own character's elements are hidden only while he isn't there at all.</summary>
    public void UpdateVisible()
    {
        var isShown = !myDisable && !myAppear && !myHide && (myCharacter == MeManager.MainCharacter || myCharacter!.Visible && !myCovered);
        Obj.Active = isShown;
        if (isShown) myAttach.UpdatePosition();
    }

    /// <summary>Takes back all that hangs on the character, if there is one.</summary>
    protected virtual void Unfollow()
    {
        if (myCharacter == null) return;
        myCharacter.OnVisibleUpdated -= VisibleUpdated;
        myCharacter.OnRemove -= Removed;
        myCharacter.myActionAgent.OnActionStart -= ActionStarted;
        myCharacter.myActionAgent.OnActionEnd -= ActionEnded;
    }

    void VisibleUpdated(MyGameObject character) => UpdateVisible();
    void Removed(MyGameObject character) => Unfollow();
    void ActionStarted(SceneObject obj, BaseAction action) => Note(action.myType, true);

    void ActionEnded(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (action != null) Note(action.myType, false);
    }

    void Note(MyActionType type, bool runs)
    {
        switch (type)
        {
            case MyActionType.Covered: myCovered = runs; break;
            case MyActionType.AppearAnimation: myAppear = runs; break;
            case MyActionType.Disable: myDisable = runs; break;
            case MyActionType.Hide: myHide = runs && IsEnemy; break;
            default: return;
        }
        UpdateVisible();
    }
}
