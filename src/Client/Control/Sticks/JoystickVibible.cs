using Common;
using Engine;

namespace Client;

/// <summary>
/// Hides the joystick while it would have no effect: when the local player has no character, while the character is still appearing or out
/// of play, and after the match.
/// </summary>
public sealed class JoystickVibible : GameUIBase
{
    public SceneObject myContent;

    public override void Init()
    {
        base.Init();
        MeUpdate(null, MeManager.MainCharacter);
    }

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        base.MeUpdate(previous, current);
        this.StopListening(previous?.myActionAgent);
        if (current?.myActionAgent is { } actions)
        {
            // It may be the same character as before, so remove the old listeners first.
            this.StopListening(actions);
            this.Listen(actions, nameof(actions.OnActionStart), ActionStarted);
            this.Listen(actions, nameof(actions.OnActionEnd), ActionEnded);
        }
        Show(current);
    }

    void ActionStarted(SceneObject obj, BaseAction action) => Show(MeManager.MainCharacter);
    void ActionEnded(SceneObject obj, BaseAction? action, bool isBreak) => Show(MeManager.MainCharacter);

    void Show(MyCharacter? me) => myContent.Active = me.IsAlive() && MeManager.MainGame is { End: false } && !IsAway(me.myActionAgent);

    static bool IsAway(ActionAgent actions) =>
        actions.IsCurrentActionType(MyActionType.AppearAnimation) || actions.IsCurrentActionType(MyActionType.Disable);
}
