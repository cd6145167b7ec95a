using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Moves a toy through a scene without players, with W, A, S and D. The camera follows it.</summary>
public sealed class SceneLooker : Component
{
    public MyCharacter myCharacter;
    public float mySpeed = 1;

    /// <summary>Duration of a turn, in seconds.</summary>
    public float myTurnTime = 0.25f;

    /// <summary>Starts the walk at a position.</summary>
    public void Begin(Vector3 position)
    {
        myCharacter.Obj.Position = position;
        // Without a player, the camera can't choose its setting by side, so use the first one.
        if (FollowCameraController.Instance is { mySettingList: [var setting, ..] } camera) camera.mySetting = setting;
    }

    protected override void EachFrame()
    {
        if (FollowCameraController.Instance is { } camera) camera.myFollow = myCharacter.Obj;
        var direction = Space.NormalizeOrZero(new(Held(Key.D) - Held(Key.A), 0, Held(Key.W) - Held(Key.S)));
        var animation = myCharacter.myAnimationController;
        if (direction == Vector3.Zero)
        {
            animation.OnStop();
            return;
        }
        animation.OnRun(direction, direction, animation.myStandardRunSpeed);
        myCharacter.myMoveAgent.DoMove(direction * (mySpeed * Time.Delta), onGround: true, allowSplit: true);
        myCharacter.myMoveAgent.Turn(direction, myTurnTime);
    }

    static int Held(Key key) => Input.IsHeld(key) ? 1 : 0;
}
