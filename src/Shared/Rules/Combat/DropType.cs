namespace Common;

/// <summary>What falls to the floor when somebody is knocked out.</summary>
public enum DropType { Exp, Hp }
