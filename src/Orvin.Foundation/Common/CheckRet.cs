/// <summary>A three-way answer that may also be unset.</summary>
public enum CheckRet { None, Yes, No, Unknown }
