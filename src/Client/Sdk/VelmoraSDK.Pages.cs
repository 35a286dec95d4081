using VelmoraS;

namespace Orvick;

// Pages of the platform over the game.
public partial class VelmoraSDK
{
    public void ShowReview(UIView.UIViewDelegate? viewDelegate) => UIView.Show(Review.REVIEW, viewDelegate);
}
