namespace InternalBus;

public static class CommonEvent
{
    public const string APPLICATION_PAUSE = "APPLICATION_PAUSE";
    public const string APPLICATION_FOCUS = "APPLICATION_FOCUS";
    public const string BEFORE_APPLICATION_QUIT = "BEFORE_APPLICATION_QUIT";
    public const string APPLICATION_QUIT = "APPLICATION_QUIT";
    public const string COMM_CONNECT_FAILED = "COMM_CONNECT_FAILED";
    public const string COMM_NETWORK_ERROR = "COMM_NETWORK_ERROR";
    public const string LEVEL_UP = "LEVEL_UPDATED";
}
