/*
 * Decides anew whether the stick shows whenever the own character changes or one of his actions
 * starts or ends. MeUpdate moves the two handlers from the previous character to the new one, and
 * Show reads the current action instead of trusting the event's arguments.
 */
using Common;
using Engine;

namespace Client;

/// <summary>Hides the stick as long as it would do nothing: while the own character appears or is out of play, and while there is none.</summary>
public sealed class JoystickVibible : GameUIBase
{
    public SceneObject myContent;

    public override void Init()
    {
        base.Init();
        // The character may have been there before this element, so its state is fetched once
        // here.
        MeUpdate(null, MeManager.MainCharacter);
    }

    public override void MeUpdate(MyCharacter? previous, MyCharacter? now)
    {
        base.MeUpdate(previous, now);
        Unfollow(previous);
        // Also taken off the new character, who may be followed already; otherwise he would be
        // heard twice.
        Unfollow(now);
        if (now != null)
        {
            now.myActionAgent.OnActionStart += ActionStarted;
            now.myActionAgent.OnActionEnd += ActionEnded;
        }
        Show(now);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        Unfollow(MeManager.MainCharacter);
    }

    void Unfollow(MyCharacter? character)
    {
        // A character that is null or destroyed has nothing to be taken off.
        if (!character.IsAlive()) return;
        character.myActionAgent.OnActionStart -= ActionStarted;
        character.myActionAgent.OnActionEnd -= ActionEnded;
    }

    void ActionStarted(SceneObject obj, BaseAction action) => Show(MeManager.MainCharacter);
    void ActionEnded(SceneObject obj, BaseAction? action, bool isBreak) => Show(MeManager.MainCharacter);

    void Show(MyCharacter? me) => myContent.Active = me.IsAlive()
        && !me.myActionAgent.IsCurrentActionType(MyActionType.AppearAnimation) && !me.myActionAgent.IsCurrentActionType(MyActionType.Disable);
}
