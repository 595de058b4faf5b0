/**
 * Shows a number as reels of ten digits, each shifted up by a tenth of its height per unit: 7
 * becomes '07', with reels at 0% and -70%.
 */
const digits = Array.from({ length: 10 }, (_, digit) => digit)

/** A number whose digits roll to the next value. */
export function CarouselDigits({ value }: { value: number }) {
  // Keys below count from the right, so the units keep their reel when 99 becomes 100.
  const places = String(value).padStart(2, '0').split('').map(Number)
  return (
    <span className="flex-carousel__digits">
      {places.map((digit, place) => (
        <span key={place - places.length} className="flex-carousel__digit">
          <span className="flex-carousel__reel" style={{ transform: `translateY(${-digit * 10}%)` }}>
            {digits.map((one) => (
              <span key={one}>{one}</span>
            ))}
          </span>
        </span>
      ))}
    </span>
  )
}
