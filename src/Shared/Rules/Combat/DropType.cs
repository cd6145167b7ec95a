namespace Common;

/// <summary>What a toy drops when it is knocked out.</summary>
public enum DropType { Exp, Hp }
