/*
 * Adds an event to GameEntity whose handlers receive an entity.
 */
#pragma warning disable CS0067 // Only other programs raise the event.

namespace Common;

public abstract partial class GameEntity
{
    public event Action<GameEntity>? OnScaleUpdated;
}
