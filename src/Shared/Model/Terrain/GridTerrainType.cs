/*
 * Lists the terrain types, whose names also select config files and classes.
 */
namespace Common;

public enum GridTerrainType { None, Oil, Fire, Water, Ice, Grass, GrassFire, GrassAsh, WaterDeep, Fall }
