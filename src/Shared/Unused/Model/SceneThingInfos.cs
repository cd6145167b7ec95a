/*
 * Holds a file name with a position, rotation and scale, next to four types without members.
 */
using System.Numerics;

namespace Common;

public class ScenePhyLoadInfo
{
    public string Filename = "";
    public Vector3 Pos;
    public Quaternion Rot;
    public Vector3 Scale;
}

public class FixturePillarInfo;
public class SceneItemAppearInfo;
public class SceneItemAppearLoadInfo;
public class GrassAppearInfo;
