/*
 * Takes a character's health away as soon as its fall begins, and carries the starting pose and
 * speeds that describe the fall.
 */
using System.Numerics;

namespace Common;

/// <summary>A fall into a hole.</summary>
public class FallActionEntity() : ActionEntity(MyActionType.Fall)
{
    /// <summary>Seconds until a falling entity is out of sight.</summary>
    public const float VisibleSeconds = 0.7f;

    public Vector3 StartPos;
    public Quaternion StartRot;
    /// <summary>
    /// Grivaty is serialised too, so a value other than the default of 10 reaches the reader.
    /// </summary>
    public float StartSpd, Grivaty = 10;
    public Vector3 Speed, RotSpeed;

    public override void Begin(ActingEntity entity)
    {
        // Other acting entities can fall as well, but their health is left alone here.
        if (entity is CharacterEntity character) character.Hp = 0;
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref StartPos);
        w.Quat(ref StartRot);
        w.Float(ref StartSpd);
        w.Float(ref Grivaty);
        w.Vec3(ref Speed);
        w.Vec3(ref RotSpeed);
    }
}
