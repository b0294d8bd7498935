global using Orvin.Foundation.Common;
global using Orvin.Foundation.Core;
global using Orvin.Foundation.Core.DI;
global using Orvin.Foundation.Log;
global using Orvin.Foundation.Module;
global using static Orvin.Foundation.Tests.Misuse;
