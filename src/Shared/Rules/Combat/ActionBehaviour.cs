namespace Common;

/// <summary>
/// What happens to a running action when a new one comes: it ends, both run, or the new one is refused or joined with it.
/// </summary>
public enum ActionBehaviour { Immediate, Paral, Discard, Merge }

/// <summary>What happens to a worn accessory when a new one comes: both are worn, it goes, or the new one is refused.</summary>
public enum AccessoryMutexBehaviour { Paral, Immediate, Discard }
