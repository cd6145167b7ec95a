using Engine;

namespace Client;

/// <summary>A store in a match. The server decides on each sale.</summary>
public abstract class Store : MyGameObject
{
    /// <summary>Turned towards the camera, so that the goods are visible wherever the store stands.</summary>
    public SceneObject? myFront;

    public override void DoStart()
    {
        base.DoStart();
        myFront?.Rotation = Base.Space.Rotation(0, FollowCameraController.Instance?.mySetting.yaw ?? 180, 0);
    }

    /// <summary>Called when a character has bought something.</summary>
    public virtual void Buy(MyCharacter character, int goodsId) { }
}
