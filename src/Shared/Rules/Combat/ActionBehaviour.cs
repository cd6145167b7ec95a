namespace Common;

/// <summary>
/// What happens when an action starts while another one is running: the running action ends (<c>Immediate</c>), both run (<c>Paral</c>), or
/// the new one is rejected (<c>Discard</c>). <c>Merge</c> has the same effect as <c>Immediate</c>, and no table uses it.
/// </summary>
public enum ActionBehaviour { Immediate, Paral, Discard, Merge }

/// <summary>
/// What happens when an accessory is put on while another is worn: both are worn (<c>Paral</c>), the old one is removed (<c>Immediate</c>),
/// or the new one is rejected (<c>Discard</c>).
/// </summary>
public enum AccessoryMutexBehaviour { Paral, Immediate, Discard }
