namespace Common;

/// <summary>What the shared model asks of the world that shows it. The client has one, a server has none.</summary>
public interface IWorld
{
}

/// <summary>The object of the world that shows an entity.</summary>
public interface IWorldObject
{
}
