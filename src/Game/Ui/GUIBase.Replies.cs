namespace Harbour.Game;

public partial class GUIBase
{
    /// <summary>A reply that the panel registered for has arrived and was handled.</summary>
    public virtual void ReceiveData(uint messageID)
    {
    }
}
