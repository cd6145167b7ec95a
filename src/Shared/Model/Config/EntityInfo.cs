using System.Numerics;

namespace Common;

/// <summary>
/// What all entities of a class have in common, read from the configuration files and never changed afterwards.
/// Texts and lists that a file leaves out are empty.
/// </summary>
public class EntityInfo
{
    /// <summary>The key of the catalogue, up to 65535.</summary>
    public int ClassId;
    /// <summary>Chooses the class of the entities.</summary>
    public EntityType EntityType;
    /// <summary>Text key of the name.</summary>
    public string Name = "";
    /// <summary>Coins that it costs in the stores of a match, and to unlock it in the lobby.</summary>
    public int Price;
    /// <summary>Name of the picture.</summary>
    public string Icon = "";
    /// <summary>Text key of the description.</summary>
    public string Memo = "";
    public bool PhyStatic;
    /// <summary>Text key of the line shown to a player who was knocked out by this class.</summary>
    public string KillerText = "";
    public Vector3 ShowOffset, ShowRot, ShowScale = Vector3.One;

    /// <summary>Called once after the record was read; fails when its lists do not fit together.</summary>
    public virtual void Init() { }
}
