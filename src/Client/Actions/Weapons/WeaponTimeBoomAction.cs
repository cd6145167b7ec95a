namespace Client;

/// <summary>The weapon counts down to its explosion.</summary>
public class WeaponTimeBoomAction : StatusAction;
