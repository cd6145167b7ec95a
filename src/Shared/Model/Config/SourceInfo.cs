namespace Common;

/// <summary>The entity that caused an action, cast a skill or dropped an item.</summary>
public class SourceInfo(int id)
{
    public int Id = id;
    public string Name = "";
    public int Faction;
    public bool IsPlayer, IsRobot;
}
