/*
 * Selects how FreeSizeRow places children vertically; Free keeps their Y and the row's height.
 */
namespace Client;

public enum VerAlignment { Top, Center, Buttom, Free }
