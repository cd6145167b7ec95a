namespace Common;

/// <summary>The entity that caused something.</summary>
public class SourceInfo(int id)
{
    public int Id = id;
    public string Name = "";
    public int Faction;
    public bool IsPlayer, IsRobot;
}
