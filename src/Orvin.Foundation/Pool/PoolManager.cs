namespace Orvin.Foundation.Pool;

public class PoolManager : ModuleSingleton<PoolManager, IModuleContainer>;
