using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Walks a toy through a scene in which nobody plays, with W, A, S and D. The camera follows it.</summary>
public sealed class SceneLooker : Component
{
    public MyCharacter myCharacter;
    public float mySpeed = 1;

    /// <summary>Seconds in which it turns round.</summary>
    public float myTurnTime = 0.25f;

    /// <summary>Puts the toy somewhere.</summary>
    public void Begin(Vector3 place)
    {
        myCharacter.Obj.Position = place;
        // There are no sides, by which the camera would choose.
        if (FollowCameraController.Instance is { mySettingList: [var setting, ..] } camera) camera.mySetting = setting;
    }

    protected override void EachFrame()
    {
        if (FollowCameraController.Instance is { } camera) camera.myFollow = myCharacter.Obj;
        var way = Space.Normal(new(Held(Key.D) - Held(Key.A), 0, Held(Key.W) - Held(Key.S)));
        var body = myCharacter.myAnimationController;
        if (way == Vector3.Zero)
        {
            body.OnStop();
            return;
        }
        body.OnRun(way, way, body.myStandardRunSpeed);
        myCharacter.myMoveAgent.DoMove(way * (mySpeed * Time.Delta), onGround: true, allowSplit: true);
        myCharacter.myMoveAgent.Turn(way, myTurnTime);
    }

    static int Held(Key key) => Input.IsHeld(key) ? 1 : 0;
}
