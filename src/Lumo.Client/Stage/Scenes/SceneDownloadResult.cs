/*
 * Tells a cancelled scene download from a failed one; the default is success.
 */
namespace Lumo;

public enum SceneDownloadResult { success = 0, cancel = 1, failed = 2 }
