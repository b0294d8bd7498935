/*
 * Declares a module type that adds no members to its base.
 */
namespace Orvin.Framework;

public class WebFileManager : AppModuleSingleton<WebFileManager>;
