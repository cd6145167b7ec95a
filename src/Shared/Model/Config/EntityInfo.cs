using System.Numerics;

namespace Common;

/// <summary>
/// The settings shared by all entities of a class. They are read from the configuration files and never change afterwards. Strings and
/// lists that a file omits are empty.
/// </summary>
public class EntityInfo
{
    /// <summary>Unique id of the class, up to 65535.</summary>
    public int ClassId;
    public EntityType EntityType;
    /// <summary>Text key of the name.</summary>
    public string Name = "";
    /// <summary>Price in the stores of a match, in marbles. The lobby only uses it for sorting.</summary>
    public int Price;
    /// <summary>Name of the icon image.</summary>
    public string Icon = "";
    /// <summary>Text key of the description.</summary>
    public string Memo = "";
    public bool PhyStatic;
    /// <summary>Text key of the message shown to a player who was knocked out by this class.</summary>
    public string KillerText = "";
    public Vector3 ShowOffset, ShowRot, ShowScale = Vector3.One;

    /// <summary>Called once after the record has been read. Throws an exception if its lists don't match.</summary>
    public virtual void Init() { }
}
