/*
 * Defines the gender that a Player stores and serializes.
 */
namespace Common;

/// <summary>
/// Female is 0, so a new Player starts with it.
/// </summary>
public enum GenderType { Female, Male }
